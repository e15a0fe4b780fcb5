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
    if(byDefault.empty()) byDefault = PictureName();
    SetActive(!nameOrAddress.empty());
    if(!IsAddress(nameOrAddress)) return ShowShipped(HasPicture(nameOrAddress) ? nameOrAddress : byDefault);
    ShowFetched(nullptr);
    auto pictures = Pictures();
    if(!pictures) return;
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
    SetLoading(false);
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

void AvatarPicture::Prepare() const { if(isShipped) Sprite::Prepare(); }

void AvatarPicture::Fill(Mesh& mesh)
{
    if(isShipped) return Sprite::Fill(mesh);
    if(!texture) return;
    auto room = LocalRect();
    float scale = std::min(room.width / float(texture->Width()), room.height / float(texture->Height()));
    Vector2 half{float(texture->Width()) * scale / 2, float(texture->Height()) * scale / 2}, middle{room.x + room.width / 2, room.y + room.height / 2};
    if(!isRound) return mesh.AddRect({texture, {0, 0, 1, 1}, half * 2}, {middle.x - half.x, middle.y - half.y, half.x * 2, half.y * 2}, {0, 0, 1, 1}, {}, {}, GetEffect());
    auto corners = mesh.AddQuads(texture.Get(), GetEffect(), Corners / 2); // each takes two corners and the next one, and the middle
    auto corner = [&](int i) {
        float angle = float(i) * 2 * std::numbers::pi_v<float> / Corners, radius = room.width / 2;
        Vector2 at{std::clamp(std::cos(angle) * radius, -half.x, half.x), std::clamp(std::sin(angle) * radius, -half.y, half.y)};
        return Vertex{middle.x + at.x, middle.y + at.y, 0.5f + at.x / half.x / 2, 0.5f - at.y / half.y / 2, {}};
    };
    for(int i = 0; i < Corners; i += 2) {
        auto quad = corners.subspan(std::size_t(i) * 2, 4);
        quad[0] = {middle.x, middle.y, 0.5f, 0.5f, {}};
        for(int next = 0; next < 3; ++next) quad[std::size_t(next) + 1] = corner(i + next);
    }
}

// ---- The person

void AvatarView::Show(const std::string& avatarName, const std::string& frameName, const std::string& countryCode, bool keepAvatar)
{
    avatar->Show(avatarName, keepAvatar);
    if(flag) FlagSpriteHelper::Apply(flag, countryCode);
    bool isKnown = frameName.find("undefined") == std::string::npos; // as some profiles have it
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
