#pragma once
#include "engine/Type.h"
#include "services/LanguageModel.h"

namespace bingo {

using namespace engine;

// Writes the owl's words on this machine. It reads a prompt as a hosted model would, and answers in the form that the
// prompt asks for; what that forgets to say, it can't know. The words lie in AI/OwlWords. None comes again before all
// others of its kind were said, also over several evenings.
class LocalWriter : public LanguageModel {
public:
    LocalWriter();
    Task<std::vector<Part>> Generate(std::string model, std::string prompt, Form form, CancelToken token) override; // it has no voice
    std::string Write(const std::string& prompt); // empty: it has no words for that

    struct Words {
        struct Kind {
            std::vector<std::string> asked; // how a prompt may ask for it; "*" stands for whatever is said there
            std::string where;              // what the prompt has to say besides
            std::string emotion;
            std::vector<std::string> lines; // "{0}" is what the first "*" stood for, "{0:card}" so many cards, "{KEY}" another line of the prompt
        };
        struct Answers { // to a question
            std::string asked, yes, no;
            std::vector<std::string> accepted, declined;
        };
        std::vector<Kind> lines;
        std::vector<Answers> answers;
    };

private:
    const std::string& Choose(const std::string& kind, const std::vector<std::string>& lines);
    void AddAnswers(const std::string& prompt, Dictionary& response);

    Words words;
    std::map<std::string, std::vector<std::size_t>> unsaid;
};
BOOST_DESCRIBE_STRUCT(LocalWriter::Words::Kind, (), (asked, where, emotion, lines))
BOOST_DESCRIBE_STRUCT(LocalWriter::Words::Answers, (), (asked, yes, no, accepted, declined))
BOOST_DESCRIBE_STRUCT(LocalWriter::Words, (), (lines, answers))

}
