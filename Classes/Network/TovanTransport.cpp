/*
 * Takes what a transport has read to its connection on the render thread; a batch with neither
 * messages nor an error is dropped.
 */
#include "Classes/Network/TovanTransport.h"

#include "Classes/Network/TovanAsynkConnection.h"
#include "NQ/ThreadManager/ThreadManager.h"

void TovanTransport::handOver(TovanTransportReadData batch) const {
    if (batch.messages.empty() && batch.error.empty()) return;
    ThreadManager::instance()->performInMainThread(BoundCallCreator::create(
        connection_, &TovanAsynkConnection::readMessagesInMainThread, std::move(batch)));
}
