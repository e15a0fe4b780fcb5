#pragma once

namespace engine {

// A flag that is up for as long as this lives, whichever way its scope is left.
class Raised {
public:
    explicit Raised(bool& flag) : flag(flag) { flag = true; }
    Raised(const Raised&) = delete;
    ~Raised() { flag = false; }

private:
    bool& flag;
};

}
