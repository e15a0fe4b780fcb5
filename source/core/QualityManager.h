#pragma once
#include "core/Singleton.h"

namespace bingo {

enum class ApplicationMode;

// How finely the game is drawn. Every device gets the same: what is saved on a weak one is frames.
class QualityManager : public Singleton<QualityManager> {
public:
    static constexpr int Finest = 2;
    void SetQualityLevel(int level) { qualityLevel = level; }
    void UpdateQualityLevel(ApplicationMode) { SetQualityLevel(Finest); }

protected:
    void UniqueAwake() override { if(setQualityAtAwake) SetQualityLevel(Finest); }

private:
    bool setQualityAtAwake = false;
    int qualityLevel = 0;

    BOOST_DESCRIBE_CLASS(QualityManager, (Component), (), (), (setQualityAtAwake))
};

}
