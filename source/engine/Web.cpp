#include "engine/Web.h"
#include <atomic>
#include <curl/curl.h>
#include <fstream>
#include <ifaddrs.h>
#include <net/if.h>
#include <thread>

namespace engine {

namespace {
std::optional<Web::Reachability> reachability;
Files::Path certificate;
std::atomic<int> running = 0;
}

struct WebRequest::Transfer {
    std::string url, body, error;
    WebOptions options;
    std::ofstream file;
    std::size_t received = 0;
    Result result = Result::Running;
    long status = 0;
    std::atomic<bool> done = false, dropped = false;
    std::atomic<float> progress = 0;
    std::thread thread;

    static std::size_t Take(char* bytes, std::size_t, std::size_t size, void* self)
    {
        auto& to = *static_cast<Transfer*>(self);
        to.received += size;
        if(to.received > to.options.mostBytes) return 0;
        if(to.options.file.empty()) to.body.append(bytes, size);
        else if(!to.file.write(bytes, std::streamsize(size))) return 0;
        return size;
    }
    static int Report(void* self, curl_off_t whole, curl_off_t now, curl_off_t, curl_off_t)
    {
        auto& to = *static_cast<Transfer*>(self);
        if(whole > 0) to.progress = float(double(now) / double(whole));
        return to.dropped; // ends it
    }

    void Run()
    {
        if(!options.file.empty()) {
            std::error_code ignored;
            std::filesystem::create_directories(options.file.parent_path(), ignored);
            file.open(options.file, std::ios::binary | std::ios::trunc);
        }
        auto curl = curl_easy_init();
        curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
        curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
        curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, 20L);
        curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, 1L);
        curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, long(std::max(options.stallSeconds, 1.)));
        curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &Take);
        curl_easy_setopt(curl, CURLOPT_WRITEDATA, this);
        curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
        curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, &Report);
        curl_easy_setopt(curl, CURLOPT_XFERINFODATA, this);
        if(!certificate.empty()) curl_easy_setopt(curl, CURLOPT_CAINFO, certificate.c_str());
        auto code = curl_easy_perform(curl);
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        curl_off_t announced = -1;
        curl_easy_getinfo(curl, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &announced);
        curl_easy_cleanup(curl);
        if(file.is_open()) {
            file.close();
            if(file.fail() && code == CURLE_OK) code = CURLE_WRITE_ERROR;
        }

        if(received > options.mostBytes) result = Result::DataError, error = "the answer is too large";
        else if(code == CURLE_WRITE_ERROR) result = Result::DataError, error = "the answer can't be written";
        else if(code != CURLE_OK) result = Result::ConnectionError, error = curl_easy_strerror(code);
        else if(status >= 400) result = Result::ProtocolError, error = fmt::format("HTTP/1.1 {}", status);
        else result = Result::Success, progress = 1;
        if(result != Result::Success && !options.file.empty()) Files::Delete(options.file);
        done = true;
        --running;
    }
};

WebRequest::WebRequest(std::string url, WebOptions options) : transfer(std::make_shared<Transfer>())
{
    static const auto library = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void)library;
    transfer->url = std::move(url);
    transfer->options = std::move(options);
    ++running;
    transfer->thread = std::thread([transfer = transfer.get()] { transfer->Run(); });
}

WebRequest::~WebRequest()
{
    transfer->dropped = true;
    transfer->thread.join(); // at most until the next report, which comes several times a second
    if(transfer->result == Result::Running && !transfer->options.file.empty()) Files::Delete(transfer->options.file);
}

bool WebRequest::IsDone() const { return transfer->done; }

Task<> WebRequest::Done()
{
    if(!IsDone()) co_await Until([transfer = transfer] { return transfer->done.load(); });
}

WebRequest::Result WebRequest::GetResult() const { return IsDone() ? transfer->result : Result::Running; }
int WebRequest::Status() const { return IsDone() ? int(transfer->status) : 0; }
std::string WebRequest::Error() const { return IsDone() ? transfer->error : ""; }
float WebRequest::Progress() const { return transfer->progress; }

const std::string& WebRequest::Body() const
{
    static const std::string nothing;
    return IsDone() ? transfer->body : nothing;
}

Web::Reachability Web::GetReachability()
{
    if(reachability) return *reachability;
    static auto asked = std::chrono::steady_clock::time_point();
    static auto answer = Reachability::None;
    auto now = std::chrono::steady_clock::now();
    if(now - asked < std::chrono::seconds(2)) return answer; // it is read every frame
    asked = now;
    answer = Reachability::None;
    ifaddrs* all = nullptr;
    if(getifaddrs(&all)) return answer;
    for(auto one = all; one; one = one->ifa_next)
        if(one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6) && (one->ifa_flags & IFF_UP) && !(one->ifa_flags & IFF_LOOPBACK)) answer = Reachability::LocalNetwork;
    freeifaddrs(all);
    return answer;
}

void Web::SetReachability(std::optional<Reachability> value) { reachability = value; }
void Web::TrustCertificate(Files::Path file) { certificate = std::move(file); }
int Web::Running() { return running; }

}
