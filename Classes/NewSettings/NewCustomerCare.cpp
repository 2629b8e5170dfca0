/*
 * Offers two rows whose links come from the settings table. Both handlers go through openLink,
 * which looks the address up by key and has performOpenUrl open it a moment later.
 */
#include "Classes/NewSettings/NewCustomerCare.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "NQ/ErrorReport.h"
#include "NQ/WebView/WebView.h"

void NewCustomerCare::show() { showNew(new NewCustomerCare); }

void NewCustomerCare::initialization() {
    initPage("newsett_customer");
    addRows({{"newsett_web_page", "icon_webpage.png", &NewCustomerCare::onWeb},
             {"privacy_policy", "icon_privacy_policy.png", &NewCustomerCare::onPrivacy}});
    addBackRow();
}

void NewCustomerCare::openLink(const char* key, int line, const char* function) {
    const NQ::NQAmfCpp* const settings = DataHolder::instance()->settings;
    // Without the table there is nothing to look up, so the click ends in a report and no page
    // opens.
    if (!settings)
        return reportErrorAt("jni/../../Classes/NewSettings/NewCustomerCare", line, function,
                             "settings is NULL");
    // The address is taken as text now, so the delayed call does not depend on the settings table.
    callLater(0.05f, this, &NewCustomerCare::performOpenUrl, settings->at(key).toStr());
}

void NewCustomerCare::performOpenUrl(std::string url) { NQ::WebView::openExternalUrl(url); }
