/*
 * Runs WebLanguageModel against a local WebServer, to check what it sends and how it turns answers
 * into parts or errors. Ask makes one request and returns the parts or lets the error through;
 * FailureOf turns that error into text which can be compared.
 */
#include "engine/Json.h"
#include "services/WebLanguageModel.h"
#include "tests/support/Stage.h"
#include "tests/support/WebServer.h"

using namespace engine;

namespace {

struct WebLanguageModelTest : Stage {
    auto Ask(const std::string& path, LanguageModel::Form form = LanguageModel::Form::Text)
    {
        auto answer = New<WebLanguageModel>(server.Url(path), "a-secret", attestation)->Generate("owl", "Say \"hello\"", form, {});
        // The answer has to arrive within these frames, because its result is read right after
        // them.
        Frames(5);
        return answer.Result();
    }
    std::string FailureOf(const std::string& path)
    {
        try { Ask(path); }
        catch(const LanguageModel::Rejected&) { return "rejected"; }
        catch(const std::exception& error) { return error.what(); }
        return "none";
    }
    WebServer server;
    Held<Attestation> attestation = New<LocalAttestation>();
};

TEST_F(WebLanguageModelTest, SendsTheTextAndReadsTheParts)
{
    server.Serve("/owl", {R"({"candidates": [{"parts": [{"text": "Hoo!"}, {"data": "SG9vIQ=="}]}]})"});
    auto parts = Ask("/owl");
    ASSERT_EQ(parts.size(), 2u);
    EXPECT_EQ(parts[0].text, "Hoo!");
    EXPECT_EQ(parts[1].data, "Hoo!");
    auto request = server.LastRequest();
    EXPECT_NE(request.find("\r\nAuthorization: Bearer a-secret\r\n"), std::string::npos);
    // The cut starts at the blank line before the body; JSON allows such leading white space.
    EXPECT_EQ(FromJson<Dictionary>(request.substr(request.find("\r\n\r\n"))), (Dictionary{{"model", "owl"}, {"text", "Say \"hello\""}}));
    Ask("/owl", LanguageModel::Form::Speech);
    EXPECT_NE(server.LastRequest().find(R"("speech":)"), std::string::npos);
    server.Serve("/quiet", {"{}"});
    EXPECT_TRUE(Ask("/quiet").empty());
}

TEST_F(WebLanguageModelTest, AFailureSaysWhatTheServiceSaidAndNoSecret)
{
    server.Serve("/busy", {R"({"error": "come back later"})", 503});
    // Both this and the next answer are a 401; the text alone decides which one counts as a
    // rejection.
    server.Serve("/stranger", {R"({"error": "App Check token is invalid."})", 401});
    server.Serve("/expired", {R"({"error": "The key is invalid."})", 401});
    server.Serve("/odd", {"<html>"});
    server.Serve("/moved", {.status = 302, .location = "/owl"});
    EXPECT_EQ(FailureOf("/busy"), "503 come back later");
    EXPECT_EQ(FailureOf("/stranger"), "rejected");
    EXPECT_EQ(FailureOf("/expired"), "401 The key is invalid.");
    EXPECT_EQ(FailureOf("/odd"), "the answer is no JSON of the agreed form");
    FailureOf("/moved");
    EXPECT_EQ(server.Asked().back(), "/moved") << "the key is for nobody else";
    // With the server gone the error comes from the connection itself, and must not quote the key
    // either.
    server.HangUp();
    EXPECT_EQ(FailureOf("/none").find("secret"), std::string::npos);
}

}
