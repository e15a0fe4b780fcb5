#pragma once
#include "engine/Task.h"

namespace engine {

// Writes what a prompt asks for, or speaks it. A failure says what the service said, and never a key or an address.
class LanguageModel : public Object {
public:
    enum class Form { Text, Speech };
    // One of the two is set. Data is speech (16 bits, 24,000 samples a second), or text that came as bytes.
    struct Part { std::string text, data; };

    struct Rejected : std::runtime_error { using std::runtime_error::runtime_error; }; // it doubts that the game is asking

    // The model has the name that the service uses. An empty answer: it had nothing to say. The token ends the request.
    virtual Task<std::vector<Part>> Generate(std::string model, std::string prompt, Form form, CancelToken token) = 0;
};

}
