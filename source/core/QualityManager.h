#pragma once
#include "core/Singleton.h"

namespace bingo {

enum class ApplicationMode;

// How finely the game is drawn. Every player gets the finest: a weak device draws fewer frames instead. Developers can try less.
class QualityManager : public Singleton<QualityManager> {
public:
    static constexpr int Finest = 2;
    void SetQualityLevel(int level) { qualityLevel = level; }
    int QualityLevel() const { return qualityLevel; }
    void UpdateQualityLevel(ApplicationMode) { SetQualityLevel(Finest); }

protected:
    void UniqueAwake() override { if(setQualityAtAwake) SetQualityLevel(Finest); }

private:
    bool setQualityAtAwake = false;
    int qualityLevel = Finest;

    BOOST_DESCRIBE_CLASS(QualityManager, (Component), (), (), (setQualityAtAwake))
};

}
