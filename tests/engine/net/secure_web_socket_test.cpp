/*
 * Tests which certificates a WebSocket client accepts over TLS. For each case, ReceiveFrom creates
 * an Identity, starts a local server that uses it and connects a client that may or may not trust
 * its file. The server's thread sends "hello" after both handshakes, while the test's thread pumps
 * events until a message or an error has arrived. That text is the result.
 */
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <boost/asio/ssl.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <filesystem>

#include "engine/net/web_socket.h"
#include "loopback.h"
#include "support/engine_test.h"

using namespace engine;

namespace {

namespace ssl = boost::asio::ssl;

// A private key with a self-signed certificate for one host name.
struct Identity {
    // Version 2 stands for X.509 v3, which extensions need. The issuer is the certificate's own
    // subject, and its own key signs it, so it is self-signed. The signature covers the other
    // fields and therefore has to come last. X509_add_ext copies the extension, so it is freed
    // here.
    explicit Identity(const char* host) {
        X509_set_version(certificate, 2);
        X509_gmtime_adj(X509_getm_notBefore(certificate), -60);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
        X509_set_pubkey(certificate, key);
        X509_NAME* const name = X509_get_subject_name(certificate);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC,
                                   reinterpret_cast<const unsigned char*>(host), -1, -1, 0);
        X509_set_issuer_name(certificate, name);
        const std::string names = std::string("DNS:") + host;
        X509_EXTENSION* const extension =
            X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, names.c_str());
        X509_add_ext(certificate, extension, -1);
        X509_EXTENSION_free(extension);
        X509_sign(certificate, key, EVP_sha256());
        FILE* const file = std::fopen(path.c_str(), "w");
        PEM_write_X509(file, certificate);
        std::fclose(file);
    }
    ~Identity() {
        X509_free(certificate);
        EVP_PKEY_free(key);
        std::filesystem::remove(path);
    }

    // These members are ready before the constructor's body uses them. The process id keeps test
    // programs that run at the same time apart. Within one process the path is the same, so only
    // one Identity may exist at a time.
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    std::string path =
        std::filesystem::temp_directory_path() / fmt::format("plumora_{}.pem", getpid());
};

class SecureWebSocketTest : public EngineTest {
  protected:
    // Returns what a client receives from a server with this certificate.
    static std::string ReceiveFrom(const char* certifiedHost, bool trusted) {
        // Must be declared before the server, whose thread uses it by reference. The server is
        // destroyed first and joins that thread.
        const Identity identity(certifiedHost);
        Loopback server([&](Loopback::Socket socket) {
            ssl::context context(ssl::context::tls_server);
            SSL_CTX_use_certificate(context.native_handle(), identity.certificate);
            SSL_CTX_use_PrivateKey(context.native_handle(), identity.key);
            boost::beast::websocket::stream<ssl::stream<Loopback::Socket>> stream(std::move(socket),
                                                                                  context);
            // The TLS handshake has to precede the WebSocket one. If the client refuses the
            // certificate, an exception may end this function, and Loopback catches it.
            stream.next_layer().handshake(ssl::stream_base::server);
            stream.accept();
            stream.write(boost::asio::buffer("hello", 5));
        });
        std::string address = server.Address();
        address.replace(0, address.find(':'), "localhost");
        WebSocket socket("wss://" + address, {.trustedCertificate = trusted ? identity.path : ""});
        std::string received;
        socket.onMessage.Add({}, [&](const std::string& bytes, bool) { received = bytes; });
        socket.onError.Add({}, [&](const std::string& error) {
            // The server disconnects right after its message without closing the WebSocket, so an
            // error can follow. It must not replace the message.
            if (received.empty()) received = error;
        });
        socket.Connect();
        for (int i = 0; i < 5000 && received.empty(); ++i) {
            WebSocket::Pump();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return received;
    }
};

TEST_F(SecureWebSocketTest, AcceptsOnlyATrustedCertificateForTheHost) {
    EXPECT_EQ(ReceiveFrom("localhost", true), "hello");
    EXPECT_TRUE(ReceiveFrom("localhost", false).starts_with("checking the certificate: "));
    // Trust alone is not enough: this certificate is trusted but names another host.
    EXPECT_TRUE(ReceiveFrom("elsewhere.example", true).starts_with("checking the certificate: "));
}

}  // namespace
