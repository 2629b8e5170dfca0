#pragma once

#include <curl/curl.h>

#include <map>
#include <memory>
#include <string>

namespace NQ {

// One HTTP or HTTPS request: made, configured and performed once on the thread that made it.
class Curl {
public:
    // Counts are in bytes; a result other than 0 ends the transfer.
    using ProgressFunction = int (*)(void* data, double toDownload, double downloaded, double toUpload,
                                     double uploaded);

    // A longer response fails the request. The longest frame of the game server fits.
    static constexpr std::size_t kMaxResponseBytes = 64 << 20;

    Curl() = default;
    explicit Curl(const std::string& url) { init(url); }
    Curl(const Curl&) = delete;
    Curl& operator=(const Curl&) = delete;
    virtual ~Curl() = default;

    // Whether another request can follow; otherwise the first one uses the object up.
    virtual bool getKeepHandle() const { return keepHandle_; }
    virtual void setKeepHandle(bool keep) { keepHandle_ = keep; }
    // Reports failures and writes the whole transfer to standard error.
    virtual bool getPrintLogs() const { return printLogs_; }
    virtual void setPrintLogs(bool print) { printLogs_ = print; }
    virtual bool getIsInited() const { return inited_; }

    void init(const std::string& url);
    // Back to the defaults, for another URL.
    void initWith(const std::string& url);

    // Each makes the request a POST, with one more header line unless that is empty.
    void setPostRequestData(const std::string& body, const std::string& headerLine = "");
    void setPostRequestData(const void* bytes, std::size_t length, const std::string& headerLine = "");
    void setPostRequestData(const std::map<std::string, std::string>& formFields,
                            const std::string& headerLine = "");

    // The server must show that certificate, given in PEM, or one that is signed with it.
    void trustOnly(std::string certificate);
    void setFollowLocation();
    void setProgressFunction(ProgressFunction function, void* data);
    void setMaxConnectTime(double seconds);
    void setMaxRequestTime(double seconds);

    // Appends the body to the response. True for the status 200 and for 400 to 499.
    bool perform(std::string& response);
    long getHttpCode() const { return httpCode_; }

private:
    template <auto Release>
    struct Releaser {
        void operator()(auto* resource) const { Release(resource); }
    };

    template <class Value>
    void setOption(CURLoption option, Value value) {
        if (handle_) curl_easy_setopt(handle_.get(), option, value);
    }
    void setHeaderLine(const std::string& line);
    static int reportProgress(void* self, curl_off_t toDownload, curl_off_t downloaded, curl_off_t toUpload,
                              curl_off_t uploaded);

    bool keepHandle_ = false;
    bool printLogs_ = false;
    bool inited_ = false;
    long httpCode_ = 0;
    std::string url_;
    ProgressFunction progress_ = nullptr;
    void* progressData_ = nullptr;
    char errorText_[CURL_ERROR_SIZE] = "";
    std::unique_ptr<curl_slist, Releaser<curl_slist_free_all>> headers_;
    std::unique_ptr<curl_mime, Releaser<curl_mime_free>> form_;
    // Refers to the members above: the last to be made and the first to go.
    std::unique_ptr<CURL, Releaser<curl_easy_cleanup>> handle_;
};

}
