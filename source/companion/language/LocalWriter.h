#pragma once
#include "engine/Type.h"
#include "services/LanguageModel.h"

namespace bingo {

using namespace engine;

// Writes the owl's words on this machine. Like a hosted model it knows only the prompt, and answers in the form that the prompt asks
// for. The words lie in AI/OwlWords. A line comes again only after all others of its kind, also over several evenings.
class LocalWriter : public LanguageModel {
public:
    LocalWriter();
    Task<std::vector<Part>> Generate(std::string model, std::string prompt, Form form, CancelToken token) override; // it has no voice
    std::string Write(const std::string& prompt); // empty: there are no words for this prompt

    struct Words {
        struct Kind {
            std::vector<std::string> asked; // texts in a prompt that ask for these lines; "*" stands for any words
            std::string where;              // another text that the prompt must contain
            std::string emotion;
            std::vector<std::string> lines; // "{0}": the words of the first "*"; "{0:card}": "2 cards"; "{KEY}": that line of the prompt
        };
        struct Answers { // the two replies to a question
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
