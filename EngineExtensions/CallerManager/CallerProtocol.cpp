/*
 * Ids count up from 1 as owners are made; the destructor cancels by address, not by id.
 */
#include "EngineExtensions/CallerManager/CallerProtocol.h"

#include "EngineExtensions/CallerManager/CallerManager.h"

static int lastId = 0;

CallerProtocol::CallerProtocol() : id_(++lastId) {}

CallerProtocol::~CallerProtocol() { CallerManager::instance()->breakFunc(CallerManager::ByOwner, {}, this); }
