#pragma once
#include "backend/ServerFunctions.h"
#include "engine/Json.h"
#include "services/GameServer.h"

namespace bingo {

using namespace engine;

// The account is played on another device now.
struct AccountHeldElsewhere : std::exception {
    explicit AccountHeldElsewhere(const ResponseDto& holder) : Holder(holder) {}
    const char* what() const noexcept override { return "another device holds the account"; }
    ResponseDto Holder;
};

// Waits for the server's answer. Throws when it doesn't come in time, or when the token is cancelled.
template<class T> Task<T> InTime(CancelToken token, Task<T> answer)
{
    constexpr double LongestAnswer = 15; // real seconds
    CancelSource waiting(token);
    co_await Under(token, WhenAny(answer, Delay(RealSeconds(LongestAnswer), waiting.Token())));
    if(!answer.IsDone()) throw GameServer::Failure(GameServer::Error::Unknown, "no answer");
    co_return co_await answer;
}

// Sends a signed-in player's requests to the server, one after the other, each at most twice. A request that fails for good
// ends the queue, and with it the session. All waiting requests then fail for the same reason.
class ServerRequests : public Object {
public:
    using Error = GameServer::Error;
    using Failure = GameServer::Failure;

    // `state` names the step of the session in the log. The token ends the queue.
    ServerRequests(Held<GameServer> server, const std::string& ticket, const std::string& state, CancelToken token);

    Task<> Ended(); // fails with the reason
    void End(std::exception_ptr reason);
    void Interrupt() { End(std::make_exception_ptr(Cancelled())); }

    // ---- Requests. If isIgnored accepts the failure of the first attempt, only the caller gets it, and the queue goes on.
    // `about` is what the log may tell of a request.
    using IsIgnored = std::function<bool(Error)>;
    template<class T> Task<T> Call(const std::string& name, const Dictionary& about, std::function<Task<T>(GameServer&)> send,
        IsIgnored isIgnored = {});

    // One of the game's own functions, with the record that it takes and the one that it answers.
    template<class Response = ResponseDto, class Request = RequestDto> Task<Response> Execute(const std::string& function, Request request = {});

    // ---- Changes of the profile. Waiting changes are sent as one, with a pause after each upload. While uploads aren't
    // allowed, other requests overtake them.
    void Upload(const std::map<std::string, std::string>& data, UserDataPermission permission);
    void AllowUploads(bool value);
    void SetPauseBetweenUploads(float seconds) { secondsBetweenUploads = seconds; }

private:
    struct ScriptFailure : Failure { // in one of the game's functions
        ScriptFailure(const std::string& error, const std::string& details, const std::string& logs)
            : Failure(Error::Unknown, error, details), logs(logs) {}
        std::string logs;
    };
    struct Request : Object {
        std::string name;
        Dictionary about;
        bool isFunction = false;
        IsIgnored isIgnored;
        std::optional<UpdateUserDataRequestDto> upload;
        int times = 0;

        virtual Task<> Send() = 0;
        virtual void Answer() = 0; // these two resume the caller
        virtual void Fail(std::exception_ptr reason) = 0;
    };
    template<class T> struct RequestFor : Request {
        std::function<Task<T>()> send;
        std::optional<Task<T>> sent;
        Completion<T> caller;

        Task<> Send() override { sent = send(); co_await *sent; }
        void Answer() override { if constexpr(std::is_void_v<T>) caller.Set(); else caller.Set(sent->Result()); }
        void Fail(std::exception_ptr reason) override { caller.Fail(reason); }
    };

    template<class T> Task<T> Add(Held<RequestFor<T>> request)
    {
        auto answer = request->caller.Answer();
        Enqueue(request);
        return answer;
    }
    void Enqueue(Held<Request> request);
    Task<> Run();
    std::vector<Held<Request>>::iterator FindNext();
    Task<> Process(Held<Request> request);
    void Report(const Request& request, const Failure& failure, bool isLast) const;

    template<class Response> Task<Response> Ask(std::string function, std::string parameter);
    static Value ResultOf(const GameServer::ScriptResult& result); // throws if there is none
    [[noreturn]] void ThrowUnreadable(const std::exception& reason) const;

    Held<GameServer> server;
    std::string ticket, state;
    CancelSource end;
    CancelToken::Registration onToken;
    std::vector<Held<Request>> queue;
    Held<Request> executing;
    Completion<> ended;
    std::exception_ptr reasonOfEnd;
    bool isEnded = false, isRunning = false;

    bool areUploadsAllowed = true;
    float secondsBetweenUploads = 0;
    double nextUpload = 0; // real time
};

// ---------------------------------------------------------------------------------------------

template<class T> Task<T> ServerRequests::Call(const std::string& name, const Dictionary& about, std::function<Task<T>(GameServer&)> send,
    IsIgnored isIgnored)
{
    auto request = New<RequestFor<T>>();
    request->name = name;
    request->about = about;
    request->isIgnored = isIgnored;
    request->send = [this, send] { return InTime(end.Token(), send(*server)); };
    return Add(request);
}

template<class Response, class Request> Task<Response> ServerRequests::Execute(const std::string& function, Request parameter)
{
    parameter.Token = ticket;
    auto request = New<RequestFor<Response>>();
    request->name = function;
    request->isFunction = true;
    request->send = [this, function, text = ToJson(parameter)] { return Ask<Response>(function, text); };
    return Add(request);
}

template<class Response> Task<Response> ServerRequests::Ask(std::string function, std::string parameter)
{
    auto result = ResultOf(co_await InTime(end.Token(), server->ExecuteCloudScript(function, parameter)));
    Response response;
    try { ReadJson(result, response); }
    catch(const std::exception& reason) { ThrowUnreadable(reason); }
    if(!response.Result) throw AccountHeldElsewhere(response);
    co_return response;
}

}
