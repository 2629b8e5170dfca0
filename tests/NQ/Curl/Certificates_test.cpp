/*
 * Checks that an HTTPS request succeeds only when the server's certificate is trusted and names
 * the host asked for. Each case creates a self-signed certificate, serves it from a loopback
 * server and fetches one reply with NQ::Curl. The certificate to trust travels through the shared
 * trustedCertificate, which must be set before perform and is emptied at the end.
 */
#include "NQ/Curl/NQCurl.h"
#include "tests/support/HttpServer.h"
#include "tests/support/TemporaryFolder.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <openssl/ssl.h>

#include <csignal>
#include <cstdlib>

static std::string trustedCertificate;

// Stands in for the library's own, to make it trust one certificate.
extern "C" CURLcode curl_easy_perform(CURL* handle) {
    if (!trustedCertificate.empty()) curl_easy_setopt(handle, CURLOPT_CAINFO, trustedCertificate.c_str());
    // RTLD_NEXT finds the definition that comes after this one in load order. A plain call by name
    // would end up here again without end.
    return reinterpret_cast<decltype(&curl_easy_perform)>(dlsym(RTLD_NEXT, "curl_easy_perform"))(handle);
}

static void answerOverTls(LoopbackServer::Stream& client, const std::string& certificate) {
    SSL_CTX* const context = SSL_CTX_new(TLS_server_method());
    SSL_CTX_use_certificate_file(context, certificate.c_str(), SSL_FILETYPE_PEM);
    SSL_CTX_use_PrivateKey_file(context, certificate.c_str(), SSL_FILETYPE_PEM);
    SSL* const link = SSL_new(context);
    SSL_set_fd(link, client.socket().native_handle());
    char request[1024];
    // A client that refuses the certificate ends the handshake, and then no reply is written.
    if (SSL_accept(link) == 1 && SSL_read(link, request, sizeof(request)) > 0) {
        const std::string reply = HttpServer::reply("200 OK", "here");
        SSL_write(link, reply.data(), static_cast<int>(reply.size()));
    }
    SSL_free(link);
    SSL_CTX_free(context);
}

TEST(Curl, AcceptsOnlyATrustedCertificateOfTheHost) {
    // Writing to a connection that the client has already closed would otherwise end the whole
    // test process.
    std::signal(SIGPIPE, SIG_IGN);
    struct Case {
        std::string certifiedHost;
        bool trusted;
        bool succeeds;
    };
    for (const Case& example :
         {Case{"127.0.0.1", true, true}, Case{"127.0.0.1", false, false}, Case{"127.0.0.2", true, false}}) {
        const TemporaryFolder folder;
        const std::string certificate = folder.path / "certificate.pem";
        // "-keyout -" sends the key to the same output as the certificate, so one file serves for
        // both when the server loads them.
        const std::string command = "openssl req -x509 -newkey ed25519 -nodes -subj /CN=farm -addext "
                                    "subjectAltName=IP:" +
                                    example.certifiedHost + " -keyout - > '" + certificate + "' 2> /dev/null";
        ASSERT_EQ(std::system(command.c_str()), 0);
        trustedCertificate = example.trusted ? certificate : "";

        const LoopbackServer server(
            [&](LoopbackServer::Stream& client) { answerOverTls(client, certificate); });
        std::string response;
        EXPECT_EQ(NQ::Curl("https://127.0.0.1:" + server.port()).perform(response), example.succeeds)
            << example.certifiedHost << (example.trusted ? ", trusted" : ", not trusted");
    }
    trustedCertificate.clear();
}
