/*
 * Sends real requests to a small local server and checks what they report after a frame or two. A
 * test first tells the server how to answer a path, then makes the request, lets frames pass and
 * reads result, status, body or file. The server may answer well, redirect, break off, send too
 * much or fall silent. The tests share one path for downloads, so a part left behind by a failure
 * is noticed.
 */
#include "tests/support/Stage.h"
#include "tests/support/WebServer.h"

using namespace engine;

namespace {

struct WebTest : Stage {
    using Result = WebRequest::Result;

    Held<WebRequest> Get(const std::string& path, WebOptions options = {})
    {
        auto request = New<WebRequest>(server.Url(path), options);
        Frames(2);
        return request;
    }
    WebServer server;
    const Files::Path file = folder / "packs" / "owl.part";
};

TEST_F(WebTest, BringsWhatIsThere)
{
    server.Serve("/hello", {"the fair is open"});
    server.Serve("/moved", {.status = 302, .location = "/hello"});
    auto request = New<WebRequest>(server.Url("/hello"));
    auto done = request->Done();
    // The request may finish in a later frame but not inside New, so the caller has time to keep
    // the request or wait for Done().
    EXPECT_FALSE(request->IsDone()) << "never inside the call";
    Frames(1);
    ASSERT_TRUE(done.IsDone()) << "a stepped frame waits for a server that answers";
    EXPECT_EQ(request->GetResult(), Result::Success) << request->Error();
    EXPECT_EQ(request->Body(), "the fair is open");
    EXPECT_EQ(request->Status(), 200);
    EXPECT_EQ(request->Progress(), 1);
    EXPECT_EQ(Get("/moved")->Body(), "the fair is open");

    std::string pack(3'000'000, 'x');
    server.Serve("/pack", {pack});
    EXPECT_EQ(Get("/pack", {.file = file})->Body(), "");
    EXPECT_EQ(Files::Read(file), pack);
}

TEST_F(WebTest, AFailureSaysWhatItIsAndLeavesNoFile)
{
    server.Serve("/short", {"0123456789", 200, 20});
    server.Serve("/broken", {.body = "0123456789", .breaksOff = true});
    server.Serve("/large", {std::string(2000, 'x')});
    // A single byte is sent, far below the limit of 1000, and still DataError is expected. So the
    // size must be judged by what is announced, before the bytes arrive.
    server.Serve("/huge", {"x", 200, 1 << 30});
    server.Serve("/away", {.status = 302, .location = "file:///etc/hostname"});
    server.Serve("/open", {.status = 302, .location = "http://localhost:1/"}); // unencrypted
    for(auto [path, result, status] : std::initializer_list<std::tuple<const char*, Result, int>>{{"/none", Result::ProtocolError, 404},
        {"/short", Result::ConnectionError, 200}, {"/broken", Result::ConnectionError, 200}, {"/large", Result::DataError, 200},
        {"/huge", Result::DataError, 200}, {"/away", Result::ConnectionError, 302}, {"/open", Result::ConnectionError, 302}}) {
        auto request = Get(path, {.file = file, .mostBytes = 1000});
        EXPECT_EQ(request->GetResult(), result) << path;
        EXPECT_EQ(request->Status(), status) << path;
        EXPECT_NE(request->Error(), "") << path;
        EXPECT_FALSE(Files::Exists(file)) << path;
    }
    for(auto url : {"file:///etc/hostname", "ftp://localhost/", "no address", ""}) {
        auto request = New<WebRequest>(url);
        Frames(2);
        EXPECT_EQ(request->GetResult(), Result::ConnectionError) << url;
    }
    // Without the certificate given here, the server that answered before must now be refused.
    Web::TrustCertificate({});
    auto stranger = Get("/large");
    while(!stranger->IsDone()) Frames(1); // reading the system's certificates takes a while
    EXPECT_EQ(stranger->GetResult(), Result::ConnectionError) << "a stranger's certificate";
}

TEST_F(WebTest, ASilentServerIsLeftAlone)
{
    server.Serve("/silent", {.body = "0123456789", .stalls = true});
    auto request = Get("/silent", {.file = file, .stallSeconds = 30});
    EXPECT_EQ(request->Progress(), 0.5f);
    // The limit is 30 seconds of silence: after 29 the request still waits, after 31 it has failed
    // and its half file is gone.
    Pass(29);
    EXPECT_FALSE(request->IsDone());
    Pass(2);
    EXPECT_EQ(request->GetResult(), Result::ConnectionError);
    EXPECT_FALSE(Files::Exists(file));
}

TEST_F(WebTest, WhoDropsARequestIsFreeAtOnce)
{
    server.Serve("/silent", {.body = "0123456789", .stalls = true});
    server.Serve("/pack", {"owls"});
    auto request = Get("/silent", {.file = file});
    auto done = request->Done();
    // The handle was the last one to hold the request, so letting it go cancels it. The task taken
    // before outlives it and must end as failed, or whoever waits for it would wait forever.
    request = {};
    EXPECT_TRUE(done.IsFailed()) << "cancelled";
    EXPECT_FALSE(Files::Exists(file));
    request = Get("/pack", {.file = file}); // a new request for the same file
    EXPECT_EQ(Files::Read(file), "owls");
}

}
