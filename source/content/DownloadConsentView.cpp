/*
 * Fills the size badge and shows the consent view, which passes a click on its button on as its
 * own event.
 */
#include "content/DownloadConsentView.h"
#include "content/DownloadButtonFactory.h"
#include "content/DownloadConsentIndicator.h"
#include "engine/Class.h"
#include "engine/Label.h"

namespace bingo {

REGISTER(DownloadConsentIndicator);
REGISTER(DownloadConsentView);

void DownloadConsentIndicator::Initialize(float megabytes)
{
    SetActive(megabytes > 0); // an empty badge says nothing
    if(sizeLabel) sizeLabel->SetText(FormatFileSize(megabytes));
}

std::string DownloadConsentIndicator::FormatFileSize(float megabytes)
{
    if(megabytes <= 0) return "";
    // 0.5 gives "512KB"; from 1 on the size is rounded up, so 2.1 gives "3MB".
    return megabytes < 1 ? fmt::format("{:.0f}KB", megabytes * 1024) : fmt::format("{:.0f}MB", std::ceil(megabytes));
}

void DownloadConsentView::OnCreated() { downloadButton->click.Add(this, &DownloadConsentView::OnDownloadClick); }

void DownloadConsentView::Show(float megabytes, int depth)
{
    SetActive(true);
    // Later calls refill the same badge, so the depth counts only when the badge is created.
    if(indicator) indicator->Initialize(megabytes);
    else indicator = DownloadButtonFactory::CreateSizeIndicator(sizeIconAnchor, megabytes, depth);
}

}
