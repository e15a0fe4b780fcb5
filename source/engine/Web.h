#pragma once
#include "engine/Files.h"
#include "engine/Task.h"

namespace engine {

struct WebOptions {
    Files::Path file;                 // the body goes here; else into memory
    std::size_t mostBytes = 256 << 20;
    double stallSeconds = 60;         // without a byte
};

// One GET of a web address, http or https. It begins at once, on a thread of its own; what it brings is there when
// it is done. Dropping it ends it, and a file that is only half there goes with it.
class WebRequest : public Object {
public:
    enum class Result { Running, Success, ConnectionError, ProtocolError, DataError };
    explicit WebRequest(std::string url, WebOptions options = {});
    ~WebRequest() override;

    bool IsDone() const;
    Task<> Done(); // never fails: the result tells
    Result GetResult() const;
    int Status() const;           // HTTP's; 0 without an answer
    std::string Error() const;    // empty after a success
    float Progress() const;       // 0 to 1, as far as the server tells
    const std::string& Body() const;

private:
    struct Transfer;
    std::shared_ptr<Transfer> transfer;
};

class Web {
public:
    enum class Reachability { None, Carrier, LocalNetwork };
    static Reachability GetReachability();
    static void SetReachability(std::optional<Reachability> value); // of tests and play scripts; none: the device's
    static void TrustCertificate(Files::Path file);                 // beside the system's own
    static int Running(); // requests on their way
};

}
