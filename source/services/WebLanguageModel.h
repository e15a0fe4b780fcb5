#pragma once
#include "services/Attestation.h"
#include "services/LanguageModel.h"

namespace engine {

// A hosted model behind a web address. It is asked with {"model": "…", "text": "…"}, and with "speech" in place of "text"
// where the text is to be spoken. It answers {"candidates": [{"parts": [{"text": "…"}, {"data": "base64"}]}]}, or says in
// {"error": "…"} why not.
class WebLanguageModel : public LanguageModel {
public:
    WebLanguageModel(std::string address, std::string key, Held<Attestation> attestation)
        : address(std::move(address)), key(std::move(key)), attestation(attestation) {}
    Task<std::vector<Part>> Generate(std::string model, std::string prompt, Form form, CancelToken token) override;

private:
    std::string address, key; // the key goes into a header and nowhere else
    Held<Attestation> attestation;
};

}
