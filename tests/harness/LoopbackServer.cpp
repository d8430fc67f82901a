#include "harness/LoopbackServer.h"

#include "platform/net/WebSocketHandshake.h"

#include <arpa/inet.h>
#include <fmt/core.h>
#include <linux/filter.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstddef>
#include <stdexcept>
#include <string_view>
#include <utility>

namespace quellan::test {

namespace {

constexpr int PATIENCE_SECONDS = 20;
/// The system sends anew after 0.2, 0.4, 0.8 seconds and so on.
constexpr int LONGEST_RESEND_SECONDS = 1;

std::string headerOf(const std::string& request, const std::string& name) {
    const std::size_t at = request.find(name + ": ");
    if (at == std::string::npos) {
        return {};
    }
    const std::size_t start = at + name.size() + 2;
    return request.substr(start, request.find('\r', start) - start);
}

} // namespace

std::string Connection::read(std::size_t count) {
    std::string bytes(count, '\0');
    std::size_t filled = 0;
    while (filled < count) {
        const ssize_t got = mTls ? SSL_read(mTls, &bytes[filled], static_cast<int>(count - filled))
                                 : ::read(mSocket, &bytes[filled], count - filled);
        if (got <= 0) {
            break;
        }
        filled += got;
    }
    return bytes.substr(0, filled);
}

std::string Connection::readRequest() {
    std::string request;
    while (!request.ends_with("\r\n\r\n")) {
        const std::string byte = read(1);
        if (byte.empty()) {
            return request;
        }
        request += byte;
    }
    return request + read(std::stoul("0" + headerOf(request, "Content-Length")));
}

void Connection::write(std::string_view bytes) {
    [[maybe_unused]] const ssize_t written = mTls ? SSL_write(mTls, bytes.data(), static_cast<int>(bytes.size()))
                                                  : ::write(mSocket, bytes.data(), bytes.size());
}

void Connection::writeAnswer(std::string_view body, int status) {
    write(fmt::format("HTTP/1.1 {} -\r\nConnection: close\r\nContent-Length: {}\r\n\r\n{}", status, body.size(), body));
}

void Connection::waitForClose() {
    while (!read(1).empty()) {
    }
}

bool Connection::hearsAfterCut() {
    const int unused = 0;
    ::setsockopt(mSocket, SOL_SOCKET, SO_DETACH_FILTER, &unused, sizeof unused);
    const timeval patience{LONGEST_RESEND_SECONDS, 0};
    ::setsockopt(mSocket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    return !read(1).empty();
}

std::jthread Connection::goOnWith(std::function<void(Connection&)> script) const {
    return std::jthread([script = std::move(script), socket = ::dup(mSocket)] {
        Connection connection(socket, nullptr);
        script(connection);
        ::close(socket);
    });
}

std::string Connection::readHandshake(std::string* request) {
    const std::string head = readRequest();
    if (request) {
        *request = head;
    }
    return fmt::format(
        "HTTP/1.1 101 Switching Protocols\r\nupgrade: WebSocket\r\nConnection: Upgrade\r\n"
        "Sec-WebSocket-Accept: {}\r\nSec-WebSocket-Protocol: {}\r\n\r\n",
        platform::WebSocketHandshake::acceptKeyFor(headerOf(head, "Sec-WebSocket-Key")),
        headerOf(head, "Sec-WebSocket-Protocol"));
}

std::string Connection::readFrame() {
    const std::string head = read(6); // type, length, mask
    if (head.size() < 6 || !(head[1] & 0x80)) {
        return {};
    }
    std::string payload = read(head[1] & 0x7F);
    for (std::size_t i = 0; i < payload.size(); ++i) {
        payload[i] ^= head[2 + i % 4];
    }
    return head[0] + payload;
}

std::string Connection::frame(int firstByte, std::string_view payload) {
    return std::string{static_cast<char>(firstByte), static_cast<char>(payload.size())}.append(payload);
}

struct LoopbackServer::Tls {
    Tls() {
        ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
        X509_set_version(certificate, X509_VERSION_3);
        X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
        X509_set_pubkey(certificate, key);
        X509_NAME* name = X509_get_subject_name(certificate);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("test"), -1, -1, 0);
        X509_set_issuer_name(certificate, name);
        X509_EXTENSION* address = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1");
        X509_add_ext(certificate, address, -1);
        X509_EXTENSION_free(address);
        X509_sign(certificate, key, EVP_sha256());
        SSL_CTX_use_certificate(context, certificate);
        SSL_CTX_use_PrivateKey(context, key);
    }

    ~Tls() {
        SSL_CTX_free(context);
        X509_free(certificate);
        EVP_PKEY_free(key);
    }

    EVP_PKEY* key = EVP_PKEY_Q_keygen(nullptr, nullptr, "EC", "P-256");
    X509* certificate = X509_new();
    SSL_CTX* context = SSL_CTX_new(TLS_server_method());
};

LoopbackServer::LoopbackServer(Script script, Security security)
    : mScript(std::move(script)),
      mTls(security == Security::SelfSigned ? std::make_unique<Tls>() : nullptr),
      mListener(::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* generic = reinterpret_cast<sockaddr*>(&address);
    if (::bind(mListener, generic, size) != 0 || ::listen(mListener, SOMAXCONN) != 0 ||
        ::getsockname(mListener, generic, &size) != 0) {
        throw std::runtime_error("Cannot listen on loopback");
    }
    mPort = ntohs(address.sin_port);
    mThread = std::thread(&LoopbackServer::serve, this);
}

LoopbackServer::~LoopbackServer() {
    stop();
}

void LoopbackServer::cutLine() {
    sock_filter onlyHeaders = BPF_STMT(BPF_RET | BPF_K, 1);
    const sock_fprog filter{1, &onlyHeaders};
    ::setsockopt(mListener, SOL_SOCKET, SO_ATTACH_FILTER, &filter, sizeof filter);
}

void LoopbackServer::stop() {
    if (mThread.joinable()) {
        ::shutdown(mListener, SHUT_RDWR);
        mThread.join();
        ::close(mListener);
    }
}

std::string LoopbackServer::url(std::string_view scheme) const {
    return fmt::format("{}://127.0.0.1:{}", scheme, mPort);
}

std::string LoopbackServer::certificate() const {
    BIO* memory = BIO_new(BIO_s_mem());
    PEM_write_bio_X509(memory, mTls->certificate);
    char* data = nullptr;
    const long size = BIO_get_mem_data(memory, &data);
    std::string text(data, size);
    BIO_free(memory);
    return text;
}

void LoopbackServer::serve() {
    // Blocked for this thread alone, so that the client is still seen to survive a closed connection by itself.
    sigset_t brokenPipe;
    sigemptyset(&brokenPipe);
    sigaddset(&brokenPipe, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &brokenPipe, nullptr);

    for (int socket; (socket = ::accept(mListener, nullptr, nullptr)) >= 0; ::close(socket)) {
        const timeval patience{PATIENCE_SECONDS, 0};
        ::setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        const std::unique_ptr<SSL, decltype(&SSL_free)> tls(mTls ? SSL_new(mTls->context) : nullptr, &SSL_free);
        if (!tls || (SSL_set_fd(tls.get(), socket) == 1 && SSL_accept(tls.get()) == 1)) {
            Connection connection(socket, tls.get());
            mScript(connection);
        }
    }
}

bool pollUntil(platform::Transport& transport, const std::function<bool()>& condition) {
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(PATIENCE_SECONDS);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > deadline) {
            return false;
        }
        transport.poll();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

} // namespace quellan::test
