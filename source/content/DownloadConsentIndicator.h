#pragma once
#include "engine/Template.h"

namespace engine { class Label; }

namespace bingo {

using namespace engine;

// The badge that tells how large a download is.
class DownloadConsentIndicator : public Component {
public:
    void Initialize(float megabytes);
    static std::string FormatFileSize(float megabytes); // "512KB", "3MB"; empty if the size isn't known

private:
    Optional<Label> sizeLabel;

    BOOST_DESCRIBE_CLASS(DownloadConsentIndicator, (Component), (), (), (sizeLabel))
};

}
