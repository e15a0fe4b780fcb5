/*
 * Runs HTTP requests through libcurl on one shared thread, while the game follows them frame by
 * frame. A request sets up its transfer, hands it to that thread, and leaves a task that watches
 * it until it has ended or stalled. Both sides hold the transfer by shared pointer, so either may
 * let go first. Body, code and status belong to the network thread until ended is set. Apart from
 * that, the device's network interfaces tell whether there is a network.
 */
#include "engine/Web.h"
#include "engine/Clocks.h"
#include <condition_variable>
#include <csignal>
#include <curl/curl.h>
#include <fstream>
#include <ifaddrs.h>
#include <net/if.h>
#include <thread>

namespace engine {

using Moment = std::chrono::steady_clock::time_point;

namespace {
std::optional<Web::Reachability> reachability;
Files::Path certificate;
constexpr double LeastSpeed = 500; // bytes a second; a slower request would block those that wait behind it
constexpr auto Patience = std::chrono::seconds(3); // with a silent server, in stepped runs; a busy machine is no silent one
}

// What the thread of the transfers works on. The game reads the two counts at any time, the rest after the end.
struct WebRequest::Transfer {
    CURL* curl = curl_easy_init();
    curl_slist* headers = nullptr;
    std::size_t mostBytes = 0;
    std::ofstream file;
    std::string body;
    CURLcode code = CURLE_OK;
    long status = 0;
    std::atomic<std::int64_t> received = 0, announced = 0;
    std::atomic<bool> ended = false, dropped = false;

    // Whoever lets go last runs this, on either thread, so the handle must have left the multi
    // handle by then. The header list goes second, since curl uses it without a copy of its own.
    ~Transfer()
    {
        curl_easy_cleanup(curl);
        curl_slist_free_all(headers);
    }

    // The count rises before the check, so that Watch can tell a refusal for size from a failed
    // write; curl reports both as CURLE_WRITE_ERROR. With mostBytes 100 and 90 received, 20 more
    // make 110: 0 is returned, curl stops, and the 110 stays to be seen.
    static std::size_t Take(char* bytes, std::size_t, std::size_t size, void* self)
    {
        auto& to = *static_cast<Transfer*>(self);
        if(std::size_t(to.received += std::int64_t(size)) > to.mostBytes) return 0;
        if(to.file.is_open()) to.file.write(bytes, std::streamsize(size));
        else to.body.append(bytes, size);
        return to.file ? size : 0;
    }

    static int Report(void* self, curl_off_t whole, curl_off_t, curl_off_t, curl_off_t)
    {
        static_cast<Transfer*>(self)->announced = whole;
        return 0;
    }

    // An https address may lead on only to https. The size limit is given to curl, which refuses a
    // length announced as too large; Take stops an answer that didn't announce it.
    void Start(const std::string& url, const WebOptions& options)
    {
        // curl_easy_setopt is variadic and converts nothing, so a value must have the very type
        // its option expects: hence 0L, 1L and curl_off_t.
        auto set = [this](auto option, auto value) { curl_easy_setopt(curl, option, value); };
        set(CURLOPT_URL, url.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_REDIR_PROTOCOLS_STR, url.starts_with("http://") ? "http,https" : "https");
        set(CURLOPT_FOLLOWLOCATION, options.post || !options.headers.empty() ? 0L : 1L);
        set(CURLOPT_MAXREDIRS, 5L);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_QUICK_EXIT, 1L); // the game's end doesn't wait for a name server
        set(CURLOPT_CONNECTTIMEOUT, 20L);
        set(CURLOPT_MAXFILESIZE_LARGE, curl_off_t(mostBytes));
        set(CURLOPT_WRITEFUNCTION, &Take);
        set(CURLOPT_WRITEDATA, this);
        set(CURLOPT_NOPROGRESS, 0L);
        set(CURLOPT_XFERINFOFUNCTION, &Report);
        set(CURLOPT_XFERINFODATA, this);
        set(CURLOPT_PRIVATE, this);
        if(!certificate.empty()) set(CURLOPT_CAINFO, certificate.c_str());
        for(auto& header : options.headers) headers = curl_slist_append(headers, header.c_str());
        set(CURLOPT_HTTPHEADER, headers);
        // For a POST the size must be set before the copy is made, or curl would measure the body
        // up to its first zero byte.
        if(!options.post) return;
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(options.post->size()));
        set(CURLOPT_COPYPOSTFIELDS, options.post->c_str());
    }

    void Finish(CURLcode with)
    {
        code = with;
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        if(file.is_open()) {
            file.close();
            // Closing writes out what is still buffered, so a full disk may show only now. An
            // earlier error is kept.
            if(!file && code == CURLE_OK) code = CURLE_WRITE_ERROR;
        }
        // Last, since the game takes code, status and body once it sees this.
        ended = true;
    }
};

// One thread runs all requests.
struct WebRequest::Transfers {
    // Guards added, count and lastMove, which both threads use; running belongs to Run alone.
    std::mutex mutex;
    std::condition_variable changed;
    std::vector<std::shared_ptr<Transfer>> added, running;
    int count = 0;
    Moment lastMove;
    bool ending = false;
    CURLM* multi = nullptr;
    std::thread thread;

    void Add(std::shared_ptr<Transfer> transfer)
    {
        std::scoped_lock lock(mutex);
        if(!thread.joinable()) {
            curl_global_init(CURL_GLOBAL_DEFAULT);
            multi = curl_multi_init();
            thread = std::thread([this] { Run(); });
        }
        added.push_back(std::move(transfer));
        ++count;
        lastMove = std::chrono::steady_clock::now();
        curl_multi_wakeup(multi);
    }

    // Only sets a flag: apart from the wakeup, a multi handle mustn't be used by two threads at
    // once, so Run takes the transfer out on its next round.
    void Drop(Transfer& transfer)
    {
        transfer.dropped = true;
        if(!ending) curl_multi_wakeup(multi);
    }

    void Run()
    {
        sigset_t broken;
        sigemptyset(&broken);
        sigaddset(&broken, SIGPIPE); // a server that hangs up is no reason to end the game
        pthread_sigmask(SIG_BLOCK, &broken, nullptr);
        for(std::int64_t before = 0;;) {
            {
                std::scoped_lock lock(mutex);
                if(ending) break;
                for(auto& transfer : added) curl_multi_add_handle(multi, transfer->curl);
                running.insert(running.end(), added.begin(), added.end());
                added.clear();
            }
            int left = 0;
            curl_multi_perform(multi, &left);
            while(auto message = curl_multi_info_read(multi, &left)) {
                char* transfer = nullptr;
                curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
                reinterpret_cast<Transfer*>(transfer)->Finish(message->data.result);
            }

            std::int64_t now = 0;
            for(auto& transfer : running) now += transfer->received;
            auto goesOn = [](auto& transfer) { return !transfer->ended && !transfer->dropped; };
            auto finished = std::partition(running.begin(), running.end(), goesOn);
            // Must come before the erase below, which may destroy the transfer together with its
            // handle.
            for(auto transfer = finished; transfer != running.end(); ++transfer) curl_multi_remove_handle(multi, (*transfer)->curl);
            if(finished != running.end() || now != before) {
                std::scoped_lock lock(mutex);
                count -= int(running.end() - finished);
                lastMove = std::chrono::steady_clock::now();
                changed.notify_all();
            }
            running.erase(finished, running.end());
            before = now;
            curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
        }
        for(auto& transfer : running) curl_multi_remove_handle(multi, transfer->curl);
        running.clear();
    }

    ~Transfers()
    {
        {
            std::scoped_lock lock(mutex);
            ending = true;
        }
        // The lock is released by now: Run needs it to see ending, so a join under the lock would
        // never return. Without a thread there is no multi handle either.
        if(!thread.joinable()) return;
        curl_multi_wakeup(multi);
        thread.join();
        curl_multi_cleanup(multi);
    }
};

WebRequest::Transfers WebRequest::transfers;

void Web::Settle()
{
    auto& all = WebRequest::transfers;
    std::unique_lock lock(all.mutex);
    // New data moves the deadline: if the last came at 10 s it is 13 s, and data at 12 s makes it
    // 15 s. Once it has passed, later calls return at once until something moves again.
    while(all.count > 0 && std::chrono::steady_clock::now() < all.lastMove + Patience)
        all.changed.wait_until(lock, all.lastMove + Patience);
}

// ---- The game's side

WebRequest::WebRequest(std::string url, WebOptions options) : transfer(std::make_shared<Transfer>()), file(std::move(options.file))
{
    transfer->mostBytes = options.mostBytes;
    if(!file.empty()) {
        std::error_code ignored;
        std::filesystem::create_directories(file.parent_path(), ignored);
        Files::Delete(file); // a destroyed request may still write to the old file
        transfer->file.open(file, std::ios::binary);
        if(!transfer->file.is_open()) {
            End(Result::DataError, "the answer can't be written");
            return;
        }
    }
    transfer->Start(url, options);
    transfers.Add(transfer);
    Watch(this, transfer, options.stallSeconds).Forget();
}

WebRequest::~WebRequest()
{
    // When it is done, End has already dealt with the file.
    if(IsDone()) return;
    transfers.Drop(*transfer);
    if(!file.empty()) Files::Delete(file);
    done.Cancel();
}

Task<> WebRequest::Watch(Ref<WebRequest> request, std::shared_ptr<Transfer> transfer, double stallSeconds)
{
    double moved = clocks.Real();
    // With the default of 60 seconds, 500 * 60 = 30,000 further bytes must come before the time
    // starts anew; 25,000 in that time count as a stall. Very short times still ask for one byte.
    std::int64_t received = 0, least = std::max(std::int64_t(1), std::int64_t(LeastSpeed * stallSeconds));
    do {
        co_await NextFrame();
        if(!request) co_return;
        if(transfer->received >= received + least) received = transfer->received, moved = clocks.Real();
        // In a do loop, continue goes on to the condition, so a transfer that has ended leaves the
        // loop here and is never taken for a stalled one.
        if(transfer->ended || clocks.Real() - moved < stallSeconds) continue;
        transfers.Drop(*transfer);
        co_return request->End(Result::ConnectionError, "the server hardly answers");
    } while(!transfer->ended);

    // Taken over before the result is judged, so a ProtocolError has its status and, without a
    // file, its body.
    request->status = int(transfer->status);
    request->body = std::move(transfer->body);
    auto code = transfer->code;
    // Asked first, because a refusal by Take arrives as a write error.
    bool tooLarge = code == CURLE_FILESIZE_EXCEEDED || std::size_t(transfer->received) > transfer->mostBytes;
    if(tooLarge) request->End(Result::DataError, "the answer is too large");
    else if(code == CURLE_WRITE_ERROR) request->End(Result::DataError, "the answer can't be written");
    else if(code != CURLE_OK) request->End(Result::ConnectionError, curl_easy_strerror(code));
    else if(request->status >= 400) request->End(Result::ProtocolError, fmt::format("HTTP/1.1 {}", request->status));
    else request->End(Result::Success, "");
}

void WebRequest::End(Result how, std::string why)
{
    result = how;
    error = std::move(why);
    if(result != Result::Success && !file.empty()) Files::Delete(file);
    done.Set();
}

float WebRequest::Progress() const
{
    if(result == Result::Success) return 1;
    auto whole = transfer->announced.load();
    // 300 of 1,200 bytes give 0.25. Without an announced length it stays 0 until success makes it
    // 1.
    return whole > 0 ? std::min(float(double(transfer->received) / double(whole)), 1.f) : 0;
}

// ---- The network

Web::Reachability Web::GetReachability()
{
    if(reachability) return *reachability;
    if(clocks.IsStepped()) return Reachability::LocalNetwork; // whatever the device has
    static auto asked = Moment();
    static auto answer = Reachability::None;
    auto now = std::chrono::steady_clock::now();
    if(now - asked < std::chrono::seconds(2)) return answer; // it is read every frame
    asked = now;
    answer = Reachability::None;
    ifaddrs* all = nullptr;
    // A failure counts as None and is kept for two seconds like another answer.
    if(getifaddrs(&all)) return answer;
    for(auto one = all; one; one = one->ifa_next) {
        bool hasAddress = one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
        // One interface that is up and isn't the loopback is enough; whether a server can be
        // reached stays open.
        if(hasAddress && one->ifa_flags & IFF_UP && !(one->ifa_flags & IFF_LOOPBACK)) answer = Reachability::LocalNetwork;
    }
    freeifaddrs(all);
    return answer;
}

void Web::SetReachability(std::optional<Reachability> value) { reachability = value; }
// Read when a request starts, so those already running keep what they began with.
void Web::TrustCertificate(Files::Path file) { certificate = std::move(file); }

}
