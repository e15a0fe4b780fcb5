#include "engine/SvgDrawing.h"
#include <SDL2/SDL_image.h>
#include <zstd.h>

namespace engine {

SvgDrawing::SvgDrawing(Content from, int width, int height)
    : svg(std::move(from)), pixels{width, height, {}}
{
    kept = fmt::format("{:016x}-{}x{}", svg.Version(), width, height); // a changed picture gets another name
    isKept = Files::Exists(Files::KeptPicture(kept));
    int each = 100'000 + int(svg.Size()); // pixels in a band; each reads the whole file
    bands = isKept ? 1 : std::clamp(width * height / each, 1, 8);
    pixels.colours.resize(std::size_t(width) * std::size_t(height));
}

void SvgDrawing::Help()
{
    for(int band; (band = next++) < bands;) {
        try {
            if(isKept) isKept = Unpack();
            if(!isKept) Draw(band);
        }
        catch(...) {
            std::scoped_lock lock(mutex);
            failure = std::current_exception();
        }
        ++done;
        done.notify_all();
    }
}

const Pixels& SvgDrawing::Finish()
{
    Help();
    for(int now = done; now < bands; now = done) done.wait(now);
    if(failure) std::rethrow_exception(failure);
    return pixels;
}

// ---- Drawn

Vector2 SvgDrawing::SizeIn(std::string_view svg)
{
    auto head = svg.substr(0, svg.find('>', svg.find("<svg")));
    auto number = [&](std::string_view name) {
        auto found = head.find(name);
        return found == std::string_view::npos ? 1 : std::max(1.f, std::strtof(head.data() + found + name.size(), nullptr));
    };
    return {number(" width=\""), number(" height=\"")};
}

void SvgDrawing::Draw(int band)
{
    int top = pixels.height * band / bands, height = pixels.height * (band + 1) / bands - top;
    auto text = svg.Read();
    auto end = text.find('>', text.find("<svg"));
    if(end == std::string::npos) throw std::runtime_error(fmt::format("{} is no SVG picture", svg.file.string()));
    Vector2 own = SizeIn(text);
    float share = own.y / float(pixels.height);
    text.insert(end, fmt::format(R"( width="{}" height="{}" viewBox="0 {} {} {}" preserveAspectRatio="none")",
        pixels.width, height, float(top) * share, own.x, float(height) * share)); // these replace the file's own
    std::unique_ptr<SDL_RWops, int (*)(SDL_RWops*)> memory(SDL_RWFromConstMem(text.data(), int(text.size())), SDL_RWclose);
    auto drawn = Pixels::Take(IMG_LoadSVG_RW(memory.get()));
    if(drawn.width != pixels.width || drawn.height != height) throw std::runtime_error(fmt::format("{} can't be drawn", svg.file.string()));
    std::copy(drawn.colours.begin(), drawn.colours.end(), pixels.colours.begin() + std::ptrdiff_t(top) * pixels.width);
}

// ---- Kept, as the difference of each row to the one above

void SvgDrawing::Keep() const
{
    auto bytes = reinterpret_cast<const std::uint8_t*>(pixels.colours.data());
    std::size_t size = pixels.colours.size() * 4, row = std::size_t(pixels.width) * 4;
    std::string rows(bytes, bytes + size), packed(ZSTD_compressBound(size), 0);
    for(std::size_t i = row; i < size; ++i) rows[i] = char(bytes[i] - bytes[i - row]);
    packed.resize(ZSTD_compress(packed.data(), packed.size(), rows.data(), size, 1));
    Files::KeepPicture(kept, packed);
}

// False when the file is damaged: then the picture is drawn again.
bool SvgDrawing::Unpack()
{
    auto packed = Files::TryRead(Files::KeptPicture(kept));
    std::size_t size = pixels.colours.size() * 4, row = std::size_t(pixels.width) * 4;
    auto bytes = reinterpret_cast<std::uint8_t*>(pixels.colours.data());
    if(!packed || ZSTD_decompress(bytes, size, packed->data(), packed->size()) != size) return false;
    for(std::size_t i = row; i < size; ++i) bytes[i] = std::uint8_t(bytes[i] + bytes[i - row]);
    return true;
}

}
