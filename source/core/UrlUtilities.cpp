/*
 * Cuts off the scheme, then query and fragment, then all up to the last slash: host/a/b.png?v=1
 * after the scheme gives b.png.
 */
#include "core/UrlUtilities.h"

namespace bingo {

std::string UrlUtilities::GetFileNameByUrl(const std::string& url)
{
    auto host = url.find("://");
    if(host == std::string::npos || !host || url.find_first_of("/?#") < host) return url;
    auto address = url.substr(host + 3);
    auto path = address.substr(0, address.find_first_of("?#"));
    auto slash = path.rfind('/');
    return slash == std::string::npos ? "" : path.substr(slash + 1);
}

}
