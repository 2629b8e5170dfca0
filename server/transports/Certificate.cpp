/*
 * Makes a self-signed certificate and its key in one PEM file when that file is missing, and then
 * reads the certificate back from the file. makeCertificate has describe fill a blank certificate,
 * adds the public key, signs it and writes both parts. New or old, the text handed out comes from
 * what is on disk.
 */
#include "server/transports/Certificate.h"

#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <memory>
#include <stdexcept>

namespace server {

// The integral_constant converts to the function pointer it holds, so unique_ptr can call it as a
// deleter without storing a pointer for it.
template <class T, auto Free>
using Owned = std::unique_ptr<T, std::integral_constant<decltype(Free), Free>>;

// Fills in what the signature will cover, so it has to run before X509_sign. The first call that
// fails ends the chain and gives false.
static bool describe(X509* certificate, const std::string& host) {
    constexpr int kDaysValid = 30 * 365;
    const auto* const title = reinterpret_cast<const unsigned char*>("Tillbrook account portal");
    // This points into the certificate and isn't owned here. The entry added to it becomes the
    // subject, and must be there before the name is copied as the issuer.
    X509_NAME* const name = X509_get_subject_name(certificate);
    // Null when the host isn't an IP address, and then no certificate is made.
    const Owned<X509_EXTENSION, X509_EXTENSION_free> address(
        X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, ("IP:" + host).c_str()));
    return address && X509_add_ext(certificate, address.get(), -1) &&
           X509_set_version(certificate, X509_VERSION_3) &&
           ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1) &&
           X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, title, -1, -1, 0) &&
           X509_set_issuer_name(certificate, name) &&
           // Also for a machine whose clock is set back.
           X509_time_adj_ex(X509_getm_notBefore(certificate), -kDaysValid, 0, nullptr) &&
           X509_time_adj_ex(X509_getm_notAfter(certificate), kDaysValid, 0, nullptr);
}

static void makeCertificate(const std::filesystem::path& file, const std::string& host) {
    // Written under another name and renamed when complete, so that a run which breaks off leaves
    // no half file for the constructor to find.
    const std::string draft = file.string() + ".new";
    const Owned<EVP_PKEY, EVP_PKEY_free> key(EVP_PKEY_Q_keygen(nullptr, nullptr, "EC", "P-256"));
    const Owned<X509, X509_free> certificate(X509_new());
    const Owned<BIO, BIO_free> out(BIO_new_file(draft.c_str(), "w"));
    const bool isMade =
        key && certificate && out && describe(certificate.get(), host) &&
        X509_set_pubkey(certificate.get(), key.get()) &&
        X509_sign(certificate.get(), key.get(), EVP_sha256()) &&
        PEM_write_bio_PrivateKey(out.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr) &&
        PEM_write_bio_X509(out.get(), certificate.get()) && BIO_flush(out.get()) == 1;
    if (!isMade) throw std::runtime_error("The certificate " + file.string() + " can't be made.");
    std::filesystem::rename(draft, file);
}

Certificate::Certificate(const std::filesystem::path& pemFile, const std::string& host) : file(pemFile) {
    // A file that exists is kept, whatever host it was made for.
    if (!std::filesystem::exists(file)) makeCertificate(file, host);
    const Owned<BIO, BIO_free> in(BIO_new_file(file.c_str(), "r"));
    // The key stands first in the file; the reader skips PEM blocks of other kinds until it finds
    // a certificate.
    const Owned<X509, X509_free> certificate(in ? PEM_read_bio_X509(in.get(), nullptr, nullptr, nullptr)
                                                : nullptr);
    const Owned<BIO, BIO_free> out(BIO_new(BIO_s_mem()));
    if (!certificate || !out || !PEM_write_bio_X509(out.get(), certificate.get()))
        throw std::runtime_error("The certificate " + file.string() +
                                 " is damaged; remove it to get a new one.");
    text_.resize(BIO_ctrl_pending(out.get()));
    BIO_read(out.get(), text_.data(), static_cast<int>(text_.size()));
}

}
