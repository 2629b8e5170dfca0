/*
 * Maps each awaited address to one delegate: a subscription is entered here and its address sent
 * to Java, and the answer removes the entry before delivery, so an answer nobody awaits is
 * dropped.
 */
#include "SocialSDK/KSSocialImageLoader.h"

#include "SocialSDK/KSSJavaBridge.h"

namespace kssocial {

// A delegate stands under its own address only.
static std::map<std::string, KSSocialImageLoaderDelegate*> subscribers;

void KSSocialImageLoader::downloadAndSubscribe(SocialNetwork network, const std::string& url,
                                               KSSocialImageLoaderDelegate* delegate) {
    const auto earlier = subscribers.find(delegate->url_);
    // Another delegate may have taken over the old address since; its entry must stay.
    if (earlier != subscribers.end() && earlier->second == delegate) subscribers.erase(earlier);
    subscribers[url] = delegate;
    delegate->url_ = url;
    // Called last, so that an answer arriving during the call already finds its subscriber.
    KSSJavaBridge::staticMethod("com/kestronet/kssocial/KSSocialImageLoader", "downloadImage",
                                "(ILjava/lang/String;)V")
        .callVoid({network, url});
}

void KSSocialImageLoader::unsubscribe(KSSocialImageLoaderDelegate* delegate) {
    subscribers.erase(delegate->url_);
}

void KSSocialImageLoader::invokeCallbacks(SocialNetwork network, const std::string& url,
                                          const std::string& data) {
    // Taken out first: the delegate may subscribe again, or be destroyed.
    if (const auto entry = subscribers.extract(url)) entry.mapped()->onImageDownloaded(network, data);
}

}
