#include "engine/Drawing.h"

namespace engine {

// ---- Places

namespace { float AreaOf(const Rect& place) { return place.width * place.height; } }

void Places::Add(Rect place)
{
    constexpr std::size_t Most = 6;
    constexpr float Worth = 4096; // a further rectangle costs as much as this much more area
    if(place.IsEmpty()) return;
    auto growth = [&](const Rect& other) { return AreaOf(place.Union(other)) - AreaOf(place) - AreaOf(other); };
    while(!all.empty()) {
        auto nearest = std::ranges::min_element(all, {}, growth);
        if(growth(*nearest) > Worth && all.size() < Most) break;
        place = place.Union(*nearest);
        all.erase(nearest);
    }
    all.push_back(place);
}

float Places::Area() const
{
    float area = 0;
    for(auto& place : all) area += AreaOf(place);
    return area;
}

// ---- Meshes

namespace {

Rect Around(const Vertex* corners) // of a quad; one that is blank covers nothing
{
    auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    auto [bottom, top] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    return {left, bottom, right - left, top - bottom};
}

}

void Mesh::Compare()
{
    static std::uint64_t latest = 0;
    formerContent = std::exchange(content, ++latest);
    renewed.reset();
    if(runs == drawnRuns && vertices.size() == drawnVertices.size()) renewed.emplace();
    bounds = {};
    runBounds.clear();
    for(auto& run : runs) {
        Rect all;
        for(auto i = std::size_t(run.first) * 4, end = i + std::size_t(run.count) * 4; i != end; i += 4) {
            Rect now = Around(&vertices[i]);
            all = all.Union(now);
            if(!renewed || std::equal(&vertices[i], &vertices[i] + 4, &drawnVertices[i])) continue;
            renewed->Add(now);
            renewed->Add(Around(&drawnVertices[i]));
        }
        runBounds.push_back(all);
        bounds = bounds.Union(all);
    }
    drawnVertices = vertices;
    drawnRuns = runs;
}

}
