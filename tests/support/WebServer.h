/*
 * Runs a small TLS server on the loopback address, so that downloads can be tested over real
 * sockets and with faulty answers. The constructor makes the certificate, binds a port and starts
 * a thread that accepts; each accepted connection then gets its own thread, which reads requests
 * and answers them from a map of paths. These threads share the answers, the log of requests and
 * the open connections with the test, under one mutex. The destructor wakes the blocked threads by
 * shutting their sockets and joins them before it frees the TLS context they use.
 */
#pragma once
#include "engine/Files.h"
#include "engine/Web.h"
#include <arpa/inet.h>
#include <csignal>
#include <deque>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

// A local https server for one test, with its own certificate, which the game trusts. It serves the given answers, and can
// fail in the ways in which servers do. All other paths are 404.
class WebServer {
public:
    struct Answer {
        std::string body = {};
        int status = 200;
        // The largest value means the true size of the body. Another value is sent as it is, and
        // if it differs from the true size, the connection ends after the answer.
        std::size_t announced = std::string::npos; // a false size
        bool breaksOff = false;                    // closes half-way
        bool stalls = false;                       // sends nothing more half-way
        std::string location = {};                 // redirects there
    };

    WebServer()
    {
        MakeCertificate();
        listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        if(bind(listener, reinterpret_cast<sockaddr*>(&address), size) || listen(listener, 16)) throw std::runtime_error("no test server");
        // No port was asked for, so the system picks a free one, and Url needs to know which.
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
        threads.emplace_back([this] { Listen(); });
    }

    ~WebServer()
    {
        {
            std::scoped_lock lock(mutex);
            for(int one : connections) shutdown(one, SHUT_RDWR);
            // The -1 tells Listen to stop, and the shutdown wakes its accept4. Listen closes the
            // descriptor itself, through the copy it keeps.
            shutdown(std::exchange(listener, -1), SHUT_RDWR);
        }
        // Joined without the lock, since the threads need it to finish. The accepting thread comes
        // first, so after its join the list grows no more; until then an index and a deque bear
        // the growth, which iterators would not.
        for(std::size_t i = 0; i < threads.size(); ++i) threads[i].join();
        engine::Web::TrustCertificate({});
        engine::Files::Delete(certificate);
        SSL_CTX_free(context);
    }

    void Serve(const std::string& path, Answer answer)
    {
        std::scoped_lock lock(mutex);
        answers[path] = std::move(answer);
    }
    void HangUp() // closes all connections
    {
        std::scoped_lock lock(mutex);
        // Only shuts the socket. Its thread then fails to read, takes it off the list and closes
        // it.
        for(int one : connections) shutdown(one, SHUT_RDWR);
    }
    std::string Url(const std::string& path) const { return fmt::format("https://localhost:{}{}", port, path); }
    std::string LastRequest() // unparsed
    {
        std::scoped_lock lock(mutex);
        return lastRequest;
    }
    std::vector<std::string> Asked() // the paths, in their order
    {
        std::scoped_lock lock(mutex);
        return asked;
    }

private:
    void MakeCertificate()
    {
        auto key = EVP_EC_gen("P-256");
        auto own = X509_new();
        X509_set_version(own, X509_VERSION_3);
        ASN1_INTEGER_set(X509_get_serialNumber(own), 1);
        X509_gmtime_adj(X509_getm_notBefore(own), -3600);
        X509_gmtime_adj(X509_getm_notAfter(own), 24 * 3600);
        X509_set_pubkey(own, key);
        auto name = X509_get_subject_name(own);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
        X509_set_issuer_name(own, name);
        // Clients compare the host with this list of names, so Url has to say localhost and not
        // the numeric address.
        auto hosts = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost");
        X509_add_ext(own, hosts, -1);
        X509_EXTENSION_free(hosts);
        X509_sign(own, key, EVP_sha256());

        context = SSL_CTX_new(TLS_server_method());
        SSL_CTX_use_certificate(context, own);
        SSL_CTX_use_PrivateKey(context, key);
        auto text = BIO_new(BIO_s_mem());
        PEM_write_bio_X509(text, own);
        char* bytes = nullptr;
        auto size = BIO_get_mem_data(text, &bytes);
        // The bytes belong to the memory BIO, so they have to be written before it is freed.
        engine::Files::Write(certificate, {bytes, std::size_t(size)});
        engine::Web::TrustCertificate(certificate);
        BIO_free(text);
        X509_free(own);
        EVP_PKEY_free(key);
    }

    void Listen()
    {
        for(int from = listener;;) {
            int connection = accept4(from, nullptr, nullptr, SOCK_CLOEXEC);
            std::scoped_lock lock(mutex);
            // Checked under the lock: a connection that arrives during the destructor is closed
            // here. Added to the list after the others were shut, it would have a thread that
            // nobody wakes.
            if(listener < 0 || connection < 0) {
                if(connection >= 0) close(connection);
                close(from);
                return;
            }
            connections.push_back(connection);
            threads.emplace_back([this, connection] { Talk(connection); });
        }
    }

    void Talk(int connection)
    {
        sigset_t broken;
        sigemptyset(&broken);
        sigaddset(&broken, SIGPIPE);
        // Writing to a client that has gone raises this signal, which would end the whole test
        // program. Blocked in this thread, it leaves just a failed write.
        pthread_sigmask(SIG_BLOCK, &broken, nullptr);
        auto ssl = SSL_new(context);
        SSL_set_fd(ssl, connection);
        if(SSL_accept(ssl) == 1) while(AnswerOne(ssl)) {}
        SSL_free(ssl);
        std::scoped_lock lock(mutex);
        // Off the list before it is closed, and both under the lock. The system may reuse the
        // number at once, and HangUp would then shut a stranger's socket.
        std::erase(connections, connection);
        close(connection);
    }

    bool AnswerOne(SSL* ssl)
    {
        std::string request;
        char block[4096];
        auto isWhole = [&] {
            auto head = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
            // Without a length, find gives the largest value, so the end of the head is enough.
            // Otherwise the body counts too: with the head ending at 100 and a length of 5, the
            // request is whole from 109 bytes on.
            return head != std::string::npos && (length > head || request.size() - head - 4 >= std::size_t(std::atoi(request.c_str() + length + 16)));
        };
        while(!isWhole()) {
            int size = SSL_read(ssl, block, sizeof block);
            if(size <= 0) return false;
            request.append(block, std::size_t(size));
        }
        auto begin = request.find(' ') + 1;
        auto path = request.substr(begin, request.find(' ', begin) - begin);
        Answer answer{"", 404};
        {
            std::scoped_lock lock(mutex);
            asked.push_back(path);
            lastRequest = request;
            // Copied under the lock, so that a slow or stalled client does not hold up the other
            // threads.
            if(auto found = answers.find(path); found != answers.end()) answer = found->second;
        }
        auto size = answer.announced == std::string::npos ? answer.body.size() : answer.announced;
        auto text = fmt::format("HTTP/1.1 {} -\r\nContent-Length: {}\r\n", answer.status, size);
        if(!answer.location.empty()) text += "Location: " + answer.location + "\r\n";
        bool isHalf = answer.breaksOff || answer.stalls;
        text += "\r\n" + answer.body.substr(0, isHalf ? answer.body.size() / 2 : std::string::npos);
        SSL_write(ssl, text.data(), int(text.size()));
        if(answer.stalls) SSL_read(ssl, block, sizeof block); // until either side hangs up
        // True keeps the connection for the next request. After a false size it must close: a
        // client that was promised 9 bytes and got 5 would otherwise wait on.
        return !isHalf && size == answer.body.size();
    }

    engine::Files::Path certificate = std::filesystem::temp_directory_path() / fmt::format("night-fair-certificate-{}.pem", getpid());
    SSL_CTX* context = nullptr;
    int listener = -1, port = 0;
    std::mutex mutex;
    std::map<std::string, Answer> answers;
    std::vector<std::string> asked;
    std::string lastRequest;
    std::vector<int> connections;
    std::deque<std::thread> threads;
};
