#pragma once
#include "engine/Task.h"

namespace engine {

// Writes what a prompt asks for, or speaks it. A failure says what the service said, and never a key or an address.
class LanguageModel : public Object {
public:
    enum class Form { Text, Speech };
    struct Part { std::string text, data; }; // one of the two. Data is speech (16 bits, 24,000 samples a second), or text that came as bytes

    struct Rejected : std::runtime_error { using std::runtime_error::runtime_error; }; // it doesn't believe that this is the game

    // The model is one of the service's, by its name. No parts: it had nothing to say. A fired token gives the request up.
    virtual Task<std::vector<Part>> Generate(std::string model, std::string prompt, Form form, CancelToken token) = 0;
};

}
