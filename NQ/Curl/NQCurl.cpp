/*
 * Configures and runs an HTTP request on a libcurl easy handle. init creates the handle, initWith
 * puts it back to the defaults, the setters add options, and perform blocks until the transfer
 * ends. Without a handle the options are ignored and perform returns false. libcurl keeps pointers
 * to the headers, the form, the error buffer and the response, so these must last until the
 * transfer is over.
 */
#include "NQ/Curl/NQCurl.h"

#include "NQ/Curl/CurlTrace.h"
#include "NQ/ErrorReport.h"

#include <openssl/crypto.h>

namespace NQ {

static constexpr double kDefaultTimeout = 15;
static constexpr double kRedirectedConnectTimeout = 60;
static constexpr long kMaxRedirects = 5;

// Fractions of a millisecond are cut off: 0.5 gives 500, but 0.0005 gives 0, which libcurl takes
// as its own default and not as an immediate time-out.
static long milliseconds(double seconds) { return static_cast<long>(seconds * 1000); }

// Taking less than it is given ends the transfer.
static std::size_t appendBody(const char* data, std::size_t size, std::size_t count, void* response) {
    std::string& body = *static_cast<std::string*>(response);
    // Counts what the caller's string held before as well. Refusing a piece makes perform return
    // false.
    if (body.size() + size * count > Curl::kMaxResponseBytes) return 0;
    body.append(data, size * count);
    return size * count;
}

// The library may be initialised only while no other thread does it.
static void initLibraryOnce() {
    // A local static is initialised once, and other threads that arrive meanwhile wait for it.
    [[maybe_unused]] static const CURLcode initialised = [] {
        // Requests run until the process is gone: their encryption must not be taken down at its exit.
        OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);
        // Must come second: OpenSSL heeds the option above only in its first initialisation, which
        // curl may otherwise trigger.
        return curl_global_init(CURL_GLOBAL_DEFAULT);
    }();
}

void Curl::init(const std::string& url) {
    initLibraryOnce();
    handle_.reset(curl_easy_init());
    inited_ = true;
    httpCode_ = 0;
    // Logging has to be switched on after init, whereas keepHandle_ survives it.
    printLogs_ = false;
    initWith(url);
}

void Curl::initWith(const std::string& url) {
    if (!handle_) return;
    url_ = url;
    // Drops all earlier options, so it must precede the ones below. Open connections survive and
    // can be reused.
    curl_easy_reset(handle_.get());
    setOption(CURLOPT_URL, url_.c_str());
    // Addresses come from servers, which must not make the game read files.
    setOption(CURLOPT_PROTOCOLS_STR, "http,https");
    setOption(CURLOPT_MAXREDIRS, kMaxRedirects);
    // Signals would end time-outs in the wrong thread.
    setOption(CURLOPT_NOSIGNAL, 1L);
    setOption(CURLOPT_SSL_VERIFYPEER, 1L);
    // 2 demands that the certificate names the host of the URL.
    setOption(CURLOPT_SSL_VERIFYHOST, 2L);
    setMaxConnectTime(kDefaultTimeout);
    setMaxRequestTime(kDefaultTimeout);
}

void Curl::setPostRequestData(const std::string& body, const std::string& headerLine) {
    setPostRequestData(body.data(), body.size(), headerLine);
}

void Curl::setPostRequestData(const void* bytes, std::size_t length, const std::string& headerLine) {
    // The size must be set first: the next option copies the body at once and would otherwise
    // measure it up to the first zero byte.
    setOption(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(length));
    setOption(CURLOPT_COPYPOSTFIELDS, bytes);
    setHeaderLine(headerLine);
}

void Curl::setPostRequestData(const std::map<std::string, std::string>& formFields,
                              const std::string& headerLine) {
    if (!handle_) return;
    form_.reset(curl_mime_init(handle_.get()));
    for (const auto& [name, content] : formFields) {
        curl_mimepart* part = curl_mime_addpart(form_.get());
        curl_mime_name(part, name.c_str());
        // Copied by libcurl, and given with its size so that the content may include zero bytes.
        curl_mime_data(part, content.data(), content.size());
    }
    setOption(CURLOPT_MIMEPOST, form_.get());
    setHeaderLine(headerLine);
}

void Curl::setHeaderLine(const std::string& line) {
    // libcurl does not copy the list, hence the member that keeps it. An empty line passes null,
    // which also removes a header line set earlier.
    headers_.reset(line.empty() ? nullptr : curl_slist_append(nullptr, line.c_str()));
    setOption(CURLOPT_HTTPHEADER, headers_.get());
}

void Curl::trustOnly(std::string certificate) {
    // Needs its own copy, as the certificate ends with this call and the transfer comes later.
    curl_blob blob{certificate.data(), certificate.size(), CURL_BLOB_COPY};
    setOption(CURLOPT_CAINFO_BLOB, &blob);
    // Without this, certificates from a default directory would be accepted as well.
    setOption(CURLOPT_CAPATH, static_cast<const char*>(nullptr));
}

void Curl::setFollowLocation() {
    setOption(CURLOPT_FOLLOWLOCATION, 1L);
    // Overwrites an earlier setMaxConnectTime, so a different limit must be set after this call.
    setMaxConnectTime(kRedirectedConnectTimeout);
}

void Curl::setProgressFunction(ProgressFunction function, void* data) {
    progress_ = function;
    progressData_ = data;
    setOption(CURLOPT_XFERINFOFUNCTION, &Curl::reportProgress);
    // The handle keeps this address, and reportProgress calls the function unchecked, so it must
    // not be null.
    setOption(CURLOPT_XFERINFODATA, this);
    setOption(CURLOPT_NOPROGRESS, 0L);
}

int Curl::reportProgress(void* self, curl_off_t toDownload, curl_off_t downloaded, curl_off_t toUpload,
                         curl_off_t uploaded) {
    const auto* curl = static_cast<Curl*>(self);
    return curl->progress_(curl->progressData_, static_cast<double>(toDownload),
                           static_cast<double>(downloaded), static_cast<double>(toUpload),
                           static_cast<double>(uploaded));
}

void Curl::setMaxConnectTime(double seconds) { setOption(CURLOPT_CONNECTTIMEOUT_MS, milliseconds(seconds)); }

void Curl::setMaxRequestTime(double seconds) { setOption(CURLOPT_TIMEOUT_MS, milliseconds(seconds)); }

bool Curl::perform(std::string& response) {
    if (!handle_) {
        if (printLogs_) reportError("Curl easy init failed!");
        return false;
    }
    // libcurl may fail without writing a text, and an older one would then be reported.
    errorText_[0] = '\0';
    setOption(CURLOPT_ERRORBUFFER, errorText_);
    setOption(CURLOPT_WRITEFUNCTION, appendBody);
    setOption(CURLOPT_WRITEDATA, &response);
    if (printLogs_) {
        setOption(CURLOPT_DEBUGFUNCTION, traceTransfer);
        setOption(CURLOPT_VERBOSE, 1L);
    }

    const CURLcode result = curl_easy_perform(handle_.get());
    // Must precede the release of the handle, which holds the status. It is 0 if no response came.
    curl_easy_getinfo(handle_.get(), CURLINFO_RESPONSE_CODE, &httpCode_);
    // From here on another perform fails until init makes a new handle, unless the handle is kept.
    if (!keepHandle_) handle_.reset();

    // A 4xx answer counts as success because its body is for the caller. A 204 or 500 gives false,
    // though its body may already have been appended.
    const bool hasBodyForCaller = httpCode_ == 200 || (httpCode_ >= 400 && httpCode_ <= 499);
    if (result == CURLE_OK && hasBodyForCaller) return true;
    if (printLogs_) {
        reportError("Error http code " + std::to_string(httpCode_) + " error description '" + errorText_ +
                    "' url: " + url_);
    }
    return false;
}

}
