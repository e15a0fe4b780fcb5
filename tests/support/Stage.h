#pragma once
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/Random.h"
#include "engine/World.h"
#include <gtest/gtest.h>

// Counts how often an event is raised.
struct Counter : engine::Object {
    Counter() = default;
    explicit Counter(engine::Event<>& event) { event.Add(this, &Counter::Count); }
    void Count() { ++count; }
    int count = 0;
};

// A fresh world for each test, with a stepped clock, a seed, and its own data folder. Warnings in the log fail the test,
// unless it takes them with TakeComplaints.
class Stage : public testing::Test {
protected:
    static constexpr std::int64_t Start = 639'030'816'000'000'000; // 2026-01-04, midnight UTC

    Stage()
    {
        engine::world.Close();
        engine::world.Open();
        engine::clocks.Step(Start);
        engine::random.Seed(1);
        engine::Files::SetDataFolder(folder);
        engine::preferences.Reload();
        former = engine::Log::SetListener([this](engine::LogLevel level, const std::string& line) {
            if(level != engine::LogLevel::Info) complaints.push_back(line);
        });
    }
    ~Stage() override
    {
        engine::world.Close();
        std::filesystem::remove_all(folder);
        engine::Log::SetListener(former);
        for(auto& line : complaints) ADD_FAILURE() << "the log complained: " << line;
    }

    void Frames(int count, double seconds = 1 / 60.) { while(count-- > 0) engine::world.Frame(seconds); }
    void Pass(double seconds) { Frames(int(std::lround(seconds * 60))); }
    bool PassUntil(const std::function<bool()>& isSo, double seconds = 10) // false: it never was
    {
        for(int frame = 0; frame < seconds * 60; ++frame) {
            if(isSo()) return true;
            Frames(1);
        }
        return false;
    }
    void StartGame() // as a returning player, who has given his consents
    {
        engine::preferences.SetString("PrivacyPolicyData", R"({"GDPRConsent": true, "PrivacyPolicyVersion": 1})");
        engine::world.LoadScene("Start").Forget();
    }
    std::vector<std::string> TakeComplaints() { return std::exchange(complaints, {}); }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / fmt::format("night-fair-test-{}", getpid());

private:
    std::vector<std::string> complaints;
    engine::Log::Listener former;
};
