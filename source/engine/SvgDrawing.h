#pragma once
#include "engine/Drawing.h"
#include "engine/Resources.h"
#include <atomic>
#include <mutex>

namespace engine {

// An SVG picture on its way to pixels. Drawn in bands by as many threads as have time, since a background alone would
// keep the player waiting for a fifth of a second. What was drawn once is kept on the disk, and comes fifty times as fast.
class SvgDrawing {
public:
    SvgDrawing(Content svg, int width, int height);

    int Bands() const { return bands; }
    void Help();             // draws bands until none is left; from any thread
    bool IsFinished() const { return done == bands; }
    bool HasFailed() const { return IsFinished() && failure; }
    const Pixels& Finish();  // draws what is left, and waits for the other threads
    bool IsKept() const { return isKept; }
    void Keep() const;       // on the disk, for the next time; from any thread

    static Vector2 SizeIn(std::string_view svg);

private:
    void Draw(int band);
    bool Unpack();

    Content svg;
    std::string kept; // its name on the disk
    Pixels pixels;
    bool isKept;
    int bands;
    std::atomic<int> next = 0, done = 0;
    std::mutex mutex;
    std::exception_ptr failure;
};

}
