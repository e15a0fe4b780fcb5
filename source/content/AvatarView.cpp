/*
 * Shows a shipped picture by name, or one that the shared image queue fetches from an address.
 * Show first withdraws the former request, then either sets the sprite's picture or clears the
 * texture, shows the mark and waits for the queue's Loaded or Error. Fill follows isShipped: the
 * base class draws shipped pictures, and the held texture is drawn here. AvatarView hands names,
 * effects and sizes on to its picture and frame.
 */
#include "content/AvatarView.h"
#include "content/DownloadManager.h"
#include "content/ImageLoadersQueue.h"
#include "engine/Class.h"
#include "model/CountryCodes.h"

namespace bingo {

REGISTER(AvatarPicture);
REGISTER(AvatarView);

namespace {

constexpr float FrameScale = 1.5f;
// Has to be even, because each quad in FillRound covers two slices: 48 corners make 24 quads.
constexpr int Corners = 48; // of a picture that is cut round

Ref<ImageLoadersQueue> Pictures()
{
    auto manager = DownloadManager::Instance();
    return manager ? manager->Get<ImageLoadersQueue>() : nullptr;
}

}

// ---- One picture

void AvatarPicture::Show(const std::string& nameOrAddress, bool keep)
{
    LetGo();
    // Remembers the template's own picture before ShowShipped replaces it for the first time.
    // OnError relies on this value.
    if(!byDefault) byDefault = PictureName();
    SetActive(!nameOrAddress.empty());
    if(!IsAddress(nameOrAddress)) return ShowShipped(HasPicture(nameOrAddress) ? nameOrAddress : *byDefault);
    ShowFetched(nullptr);
    auto pictures = Pictures();
    if(!pictures) return;
    // The address and both handlers are in place before the request, so that its answer finds
    // them.
    address = nameOrAddress;
    pictures->Loaded.Add(this, &AvatarPicture::OnLoaded);
    pictures->Error.Add(this, &AvatarPicture::OnError);
    pictures->AddUrl(address, keep);
}

void AvatarPicture::ShowTexture(Held<Texture> value)
{
    LetGo();
    SetActive(true);
    ShowFetched(std::move(value));
}

void AvatarPicture::LetGo()
{
    // Clearing the address first makes a second call do nothing, so each AddUrl is matched by one
    // RemoveUrl.
    auto former = std::exchange(address, "");
    auto pictures = Pictures();
    if(former.empty() || !pictures) return;
    pictures->Loaded.Remove(this, &AvatarPicture::OnLoaded);
    pictures->Error.Remove(this, &AvatarPicture::OnError);
    pictures->RemoveUrl(former);
}

void AvatarPicture::ShowShipped(const std::string& name)
{
    isShipped = true;
    texture = nullptr;
    SetPicture(name);
    // After an error the address stays set, so that LetGo still withdraws the request.
    SetLoading(name.empty());
}

void AvatarPicture::ShowFetched(Held<Texture> value)
{
    isShipped = false;
    texture = std::move(value);
    SetLoading(!texture);
}

void AvatarPicture::SetLoading(bool value)
{
    if(loadingMark) loadingMark->SetActive(value);
    MarkChanged();
}

bool AvatarPicture::Prepare() const { return !isShipped || Sprite::Prepare(); }

void AvatarPicture::Fill(Mesh& mesh)
{
    if(isShipped) return Sprite::Fill(mesh);
    if(!texture) return;
    auto room = LocalRect(); // the picture fits in and keeps its proportions
    Vector2 size{float(texture->Width()), float(texture->Height())}, middle = room.Centre();
    // A texture of 200 by 100 in a room of 100 by 100 is scaled by 0.5, so half is 50 by 25.
    Vector2 half = size * (std::min(room.width / size.x, room.height / size.y) / 2);
    if(isRound) FillRound(mesh, middle, half);
    else mesh.AddRect({texture, {0, 0, 1, 1}, half * 2}, {middle.x - half.x, middle.y - half.y, half.x * 2, half.y * 2}, {0, 0, 1, 1}, {},
        {}, GetEffect());
}

void AvatarPicture::FillRound(Mesh& mesh, Vector2 middle, Vector2 half) const
{
    // The longer half is the radius and the clamp cuts off the rest: with half 50 by 25, the
    // circle of radius 50 is flat at the top and bottom.
    float radius = std::max(half.x, half.y);
    auto rim = [&](int i) {
        float angle = float(i) * 2 * std::numbers::pi_v<float> / Corners;
        Vector2 at{std::clamp(std::cos(angle) * radius, -half.x, half.x), std::clamp(std::sin(angle) * radius, -half.y, half.y)};
        return Vertex{middle.x + at.x, middle.y + at.y, 0.5f + at.x / half.x / 2, 0.5f - at.y / half.y / 2, {}};
    };
    auto quads = mesh.AddQuads(texture.Get(), GetEffect(), Corners / 2);
    for(std::size_t i = 0; i < quads.size(); i += 4) { // each quad covers two slices of the circle
        quads[i] = {middle.x, middle.y, 0.5f, 0.5f, {}};
        // Neighbours share a corner: the quad at i = 4 uses corners 2, 3 and 4, the next one
        // starts with 4. The last ends with corner 48, which is corner 0 again.
        for(int next = 0; next < 3; ++next) quads[i + 1 + std::size_t(next)] = rim(int(i) / 2 + next);
    }
}

// ---- The person

void AvatarView::Show(const std::string& avatarName, const std::string& frameName, const std::string& countryCode, bool keepAvatar)
{
    avatar->Show(avatarName, keepAvatar);
    if(flag) FlagSpriteHelper::Apply(flag, countryCode);
    bool isKnown = frameName.find("undefined") == std::string::npos; // some profiles say "undefined"
    // An empty frame name is passed on and hides the frame.
    if(frame) frame->Show(isKnown ? frameName : "default.png", true);
}

void AvatarView::SetEffect(Effect value)
{
    avatar->SetEffect(value);
    if(frame) frame->SetEffect(value);
}

void AvatarView::OnChanged()
{
    avatar->SetSize({size.x, 0});
    if(frame) frame->SetSize({size.x * FrameScale, 0});
}

}
