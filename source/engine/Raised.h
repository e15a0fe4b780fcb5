#pragma once

namespace engine {

// Sets a flag for as long as this object lives, however its scope is left.
class Raised {
public:
    explicit Raised(bool& flag) : flag(flag) { flag = true; }
    Raised(const Raised&) = delete;
    ~Raised() { flag = false; }

private:
    bool& flag;
};

}
