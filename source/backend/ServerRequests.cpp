/*
 * Runs a queue in which one request at a time is sent, repeated or failed. Enqueue starts Run if
 * it isn't running, Run picks the next request that may go, and Process sends it and either
 * answers its caller or calls End. End is final: it fails what is waiting, and later requests are
 * refused at once. Uploads go through the same queue but can be merged, delayed or held back.
 */
#include "backend/ServerRequests.h"
#include "analytics/Analytic.h"
#include "core/Logger.h"
#include "engine/Clocks.h"
#include "engine/Raised.h"

namespace bingo {

namespace {

constexpr int MostTimes = 2;

}

ServerRequests::ServerRequests(Held<GameServer> server, const std::string& ticket, const std::string& state, CancelToken token)
    : server(server), ticket(ticket), state(state), end(token)
{
    onToken = token.OnCancelled([this] { Interrupt(); });
}

// ---- The end

void ServerRequests::End(std::exception_ptr reason)
{
    if(std::exchange(isEnded, true)) return;
    // Failing a request resumes its caller, who may let go of this object, so it is kept until the
    // function is through.
    Held<ServerRequests> kept = this;
    auto waiting = std::exchange(queue, {});
    // The request under way goes to the front, so callers are told in the order of sending.
    if(executing) waiting.insert(waiting.begin(), std::exchange(executing, {}));
    end.Cancel();
    // Must be set before `ended`, whose waiters rethrow it.
    reasonOfEnd = reason;
    for(auto& request : waiting) request->Fail(reason);
    ended.Set();
}

Task<> ServerRequests::Ended()
{
    co_await ended.Answer();
    std::rethrow_exception(reasonOfEnd);
}

// ---- One after the other

void ServerRequests::Enqueue(Held<Request> request)
{
    if(isEnded) return request->Fail(std::make_exception_ptr(Cancelled()));
    queue.push_back(request);
    if(!isRunning) Run().Forget();
}

Task<> ServerRequests::Run()
{
    Raised running(isRunning);
    for(auto next = FindNext(); next != queue.end(); next = FindNext()) {
        if((*next)->upload && clocks.Real() < nextUpload) {
            co_await Delay(RealSeconds(nextUpload - clocks.Real()), end.Token());
            // The queue may have changed during the pause, so the old iterator is no longer valid.
            // A request that isn't an upload now goes first.
            auto other = std::ranges::find_if(queue, [](auto& request) { return !request->upload; });
            next = other == queue.end() ? FindNext() : other;
            if(next == queue.end()) break;
        }
        // Counted from the start of the sending: with a pause of 5 seconds, an upload begun at 100
        // lets the next one start at 105.
        if((*next)->upload) nextUpload = clocks.Real() + secondsBetweenUploads;
        executing = *next;
        // Taken out before it is sent, so that Upload can't merge changes into a text that is
        // already on its way. `executing` keeps it within reach of End.
        queue.erase(next);
        co_await Process(executing);
        executing = {};
    }
}

std::vector<Held<ServerRequests::Request>>::iterator ServerRequests::FindNext()
{
    return std::ranges::find_if(queue, [this](auto& request) { return areUploadsAllowed || !request->upload; });
}

// After the first failure a request is sent again, as long as the server can be reached at all.
Task<> ServerRequests::Process(Held<Request> request)
{
    for(;;) {
        ++request->times;
        std::exception_ptr reason;
        try { co_await request->Send(); }
        catch(...) { reason = std::current_exception(); }
        // A second answer to the same caller must not follow.
        if(isEnded) co_return; // the caller has been told already
        if(!reason) co_return request->Answer();

        // The first failure leaves `times` at 1, so the request is repeated if the server is
        // reachable; the second makes it 2 and is the last.
        bool isLast = request->times >= MostTimes || !server->IsReachable();
        try { std::rethrow_exception(reason); }
        catch(const Failure& failure) {
            bool isIgnored = !isLast && request->isIgnored && request->isIgnored(failure.code);
            if(isIgnored) co_return request->Fail(reason);
            Report(*request, failure, isLast);
        }
        catch(...) { isLast = true; } // another device holds the account
        // End also fails this request, which is still in `executing`.
        if(isLast) co_return End(reason);
    }
}

void ServerRequests::Report(const Request& request, const Failure& failure, bool isLast) const
{
    // Tested first because a ScriptFailure is a Failure too. Function errors are logged at each
    // attempt, those of other requests only at the last.
    if(auto script = dynamic_cast<const ScriptFailure*>(&failure))
        Analytic::ReportError("error_pf_script_" + std::string(script->what()),
            fmt::format("ScriptExecutionError from {} error {} {} message {}", state, script->what(), script->details, script->logs),
            "PLAY_FAB", nullptr);
    else if(request.isFunction)
        Logger::LogErrorFormat("PlayFabError from {0} code {1} message {2}", "PLAY_FAB", {state, std::int64_t(failure.code), failure.what()});
    else if(isLast)
        Logger::LogErrorFormat("ApiRequestError {0} error: {1}, request: {2}", "PLAY_FAB",
            {request.name, fmt::format("{} {}", int(failure.code), failure.what()), WriteJson(request.about)});
}

// ---- The game's own functions

Value ServerRequests::ResultOf(const GameServer::ScriptResult& result)
{
    // An empty text means that the result can be used.
    auto error = result.FunctionResultTooLarge ? "FunctionResultTooLarge" : !result.Error.empty() ? result.Error
        : result.FunctionResult.is_null() ? "FunctionResultIsNull" : "";
    if(error.empty()) return result.FunctionResult;
    throw ScriptFailure(error, result.StackTrace, result.Logs.is_null() ? "" : WriteJson(result.Logs, true));
}

void ServerRequests::ThrowUnreadable(const std::exception& reason) const
{
    Analytic::ReportError("error_playfab_process_function_result", fmt::format("Process Function result error from {} error", state), "PLAY_FAB");
    throw ScriptFailure("ProcessFunctionResult error", reason.what(), "");
}

// ---- Changes of the profile

void ServerRequests::Upload(const std::map<std::string, std::string>& data, UserDataPermission permission)
{
    // Only the last in the queue is extended, which keeps the order. Waiting A=1, B=2 and new B=3
    // become A=1, B=3.
    if(!queue.empty() && queue.back()->upload && queue.back()->upload->Permission == permission) {
        for(auto& [key, text] : data) queue.back()->upload->Data[key] = text;
        return;
    }
    auto request = New<RequestFor<ResponseDto>>();
    request->name = "UpdateUserData";
    request->isFunction = true;
    request->upload = UpdateUserDataRequestDto{{ticket}, data, permission};
    // The text is made at the time of sending and so includes merged changes. The plain pointer
    // avoids a request that holds itself.
    request->send = [this, own = request.Get()] { return Ask<ResponseDto>(own->name, ToJson(*own->upload)); };
    // A failed upload ends the session. The next session sends everything.
    Follow(request->caller.Answer(), Completion<>()).Forget();
    Enqueue(request);
}

void ServerRequests::AllowUploads(bool value)
{
    areUploadsAllowed = value;
    // Run ends when only held-back uploads are left, so it has to be started again here.
    if(!isRunning && !isEnded) Run().Forget();
}

}
