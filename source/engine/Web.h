#pragma once
#include "engine/Files.h"
#include "engine/Task.h"

namespace engine {

struct WebOptions {
    Files::Path file = {};            // the body goes here; else into memory
    std::size_t mostBytes = 256 << 20;
    double stallSeconds = 60;         // with next to nothing
    std::optional<std::string> post = {};  // is sent along, in place of a mere question
    std::vector<std::string> headers = {}; // "Name: value". With these or a post no other address is followed: they are for this one
};

// One GET, or POST, of a web address, http or https. It begins at once, beside the game; what it brings is there when it is
// done. Dropping it ends it, and a file that is only half there goes with it.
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
    static void SetReachability(std::optional<Reachability> value); // of tests and play scripts
    static void TrustCertificate(Files::Path file);                 // beside the system's own

    // A stepped clock lets the frame wait for servers that answer, so that runs are the same each time. A silent one
    // is given up on soon, and then costs nothing.
    static void Settle();
};
BOOST_DESCRIBE_ENUM(Web::Reachability, None, Carrier, LocalNetwork)

}
