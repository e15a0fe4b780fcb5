/*
 * Opens the window, the screen and the folders that the full game needs, and lets a test play it
 * with a script of words.
 */
#pragma once
#include "application/PlayWords.h"
#include "engine/Resources.h"
#include "engine/Screen.h"
#include "engine/Window.h"
#include "tests/support/Stage.h"
#include "tutorial/TutorialController.h"

namespace bingo {

// The whole game, played by a script.
class WholeGame : public Stage {
protected:
    WholeGame()
    {
        auto drawn = Resources::Folder().parent_path() / "build/test/pictures"; // drawn once, kept for all tests
        std::filesystem::create_directories(drawn);
        std::filesystem::create_directories(folder);
        // The test's own folder thus shares the drawn pictures with the other tests.
        std::filesystem::create_directory_symlink(drawn, folder / "pictures");
        window.Open("Night Fair Bingo", 1280, 720, true);
        screen.Open();
        screen.SetPixelSize(window.PixelSize());
    }
    ~WholeGame() override
    {
        // A static flag, which would otherwise last into the next test.
        TutorialController::MeetsNewcomers = false;
        world.Close();
        window.Close();
    }

    bool Play(const std::string& lines, const std::map<std::string, PlayScript::Word>& ownWords = {}, const Files::Path& pictures = {})
    {
        PlayScript script(lines, pictures.empty() ? folder : pictures);
        AddGameWords(script, "tests/play");
        // The test's own words come after those of the game, and both can be mixed in the lines.
        for(auto& [name, word] : ownWords) script.Add(name, word);
        return script.Run();
    }
};

}
