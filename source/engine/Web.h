#pragma once
#include "engine/Files.h"
#include "engine/Task.h"

namespace engine {

struct WebOptions {
    Files::Path file = {};            // the body goes here; else into memory
    std::size_t mostBytes = 256 << 20;
    double stallSeconds = 60;         // after so long with almost no data the request fails
    std::optional<std::string> post = {};  // the body of a POST; without one it is a GET
    std::vector<std::string> headers = {}; // "Name: value". With headers or a post, redirects aren't followed
};

// One GET or POST request, http or https. It begins at once, on another thread. Destroying it ends it,
// and deletes a file that is only half there.
class WebRequest : public Object {
public:
    enum class Result { Running, Success, ConnectionError, ProtocolError, DataError };
    explicit WebRequest(std::string url, WebOptions options = {});
    ~WebRequest() override;

    bool IsDone() const { return result != Result::Running; }
    Task<> Done() const { return done.Answer(); } // never fails: the result tells. Cancelled when it is dropped
    Result GetResult() const { return result; }
    int Status() const { return status; }             // HTTP's; 0 without an answer
    const std::string& Error() const { return error; } // empty after a success
    float Progress() const;                            // 0 to 1, as far as the server tells
    const std::string& Body() const { return body; }

private:
    struct Transfer;
    struct Transfers;
    friend class Web;
    static Transfers transfers;
    static Task<> Watch(Ref<WebRequest> request, std::shared_ptr<Transfer> transfer, double stallSeconds);
    void End(Result result, std::string error);

    std::shared_ptr<Transfer> transfer;
    Files::Path file;
    Result result = Result::Running;
    int status = 0;
    std::string error, body;
    Completion<> done;
};

class Web {
public:
    enum class Reachability { None, Carrier, LocalNetwork };
    static Reachability GetReachability();
    static void SetReachability(std::optional<Reachability> value); // for tests and play scripts
    static void TrustCertificate(Files::Path file);                 // in addition to the system's own

    // With a stepped clock the frame waits here for servers that answer, so that runs are the same each time. A silent server
    // is soon given up on, and then costs nothing.
    static void Settle();
};
BOOST_DESCRIBE_ENUM(Web::Reachability, None, Carrier, LocalNetwork)

}
