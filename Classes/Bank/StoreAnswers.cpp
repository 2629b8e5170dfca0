// What the store of the Java layer tells the game, on the render thread.
#include "Classes/Bank/BankPlatform.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "engine/java/JavaBridge.h"

using engine::java::toText;
using NQ::NQAmfCpp;

// Builds a table by product id, so a product "gold1" is found under info["gold1"], and a repeated
// id overwrites the earlier record. An answer that isn't a JSON array gives an empty table, and
// only the answer for missing billing gives an "error".
static NQAmfCpp productsInfoFrom(const std::string& answer) {
    if (answer == BankPlatform::kBillingNotAvailable) return NQAmfCpp::Members{{"error", answer}};
    NQAmfCpp info = NQAmfCpp::ArrayType;
    const NQAmfCpp products = NQGSCpp::createAmfFromJson(answer);
    if (!products.isArray()) return info;
    for (const NQAmfCpp& product : products.val().array->elements) {
        const std::string id = product.at("productId").toStr();
        info[id] = NQAmfCpp::Members{{"productIdentifier", id},
                                     {"price", product.at("price").toStr()},
                                     {"localizedTitle", product.at("title").toStr()},
                                     {"localizedDescription", product.at("description").toStr()},
                                     {"localizedPrice", product.at("price").toStr()}};
    }
    return info;
}

extern "C" {

// Java finds this function by its name, which spells out package, class and method; renaming
// either side breaks the link. It leads to BankPlatform::loadProductsCallback.
JNIEXPORT void JNICALL Java_ru_quorvo_nqgservice_NQGSHelper_productsLoadDidFinish(JNIEnv* env, jclass,
                                                                                  jstring answer) {
    BankPlatform::instance()->getCallback()(productsInfoFrom(toText(env, answer)));
}

// Ends in BankPlatform::buyProductCallback, for failures as well as successes.
JNIEXPORT void JNICALL Java_ru_quorvo_nqgservice_NQGSHelper_onBuyFinished(JNIEnv* env, jclass,
                                                                          jboolean success,
                                                                          jstring productId) {
    BankPlatform::instance()->getCallbackPaymentResponse()(success == JNI_TRUE, toText(env, productId));
}
}
