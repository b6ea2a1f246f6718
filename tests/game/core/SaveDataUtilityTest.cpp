/*
 * Checks that settings and the device identifier survive restarts, damaged files, a wrong
 * passphrase, failed writes and a killed process. SaveDataUtility keeps its state in static
 * memory, so the fixture imitates a new start by emptying that memory and loading the device
 * folder again. Settings reach the disk only through a save, whereas the identifier is written on
 * the first start, in two files. Tests therefore change or damage files, call Restart, and look at
 * what was loaded.
 */
#include "game/core/SaveDataUtility.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

#include "engine/core/Loop.h"
#include "engine/storage/File.h"
#include "game/core/Debug.h"
#include "game/core/DeploymentSettings.h"
#include "game/core/Utility.h"
#include "tests/game/core/DeviceFolder.h"

using namespace game;
namespace files = std::filesystem;

namespace {

class SaveDataTest : public testing::Test {
protected:
    SaveDataTest() {
        // The passphrase must be set before Restart, which already reads and writes encrypted
        // files.
        EncryptUtility::EncryptPassphraseFunc = [] { return "grass"; };
        Restart();
    }
    ~SaveDataTest() { EncryptUtility::EncryptPassphraseFunc = nullptr; }

    // Simulates a restart of the game on the same device: discards all data in memory and loads it again.
    void Restart() {
        {
            // DeleteSaveData must run while this temporary folder is in use, or it would delete
            // the files that the test wants to load again.
            DeviceFolder other;
            SaveDataUtility::Initialize();
            SaveDataUtility::DeleteSaveData();
        }
        // Returns to the folder of the test, so that Initialize reads the files left there before
        // the restart.
        engine::SetDeviceFolder(device.path.string());
        SaveDataUtility::Initialize();
    }

    std::string SettingsFile() const {
        return engine::PrivateFolder() + "b0fe87313734e530b6831eee0706764f5010dcc023788c811808521cfc350729";
    }
    // The identifier is stored in two files.
    std::string IdentifierFile() const {
        return engine::PrivateFolder() + "ecc5fe6dec205d01635173d41c006eaf7c88e3120fb67987e0670f39b5990f71";
    }
    std::string IdentifierCopy() const {
        // The file name is the SHA-256 hash of the name in UTF-16, low byte first. The explicit
        // length of 24 covers 12 characters of two bytes each; without it the view would end at
        // the first zero byte.
        return engine::PrivateFolder() + Utility::BytesToHexString(EncryptUtility::CalcSha256(AsBytes(
                                             std::string_view("U\0U\0I\0D\0D\0a\0t\0a\0C\0o\0p\0y\0", 24))));
    }
    // Flips the lowest bit of the last byte, which keeps the size of the file. The file must exist
    // and not be empty. Damaging the same bytes twice would restore them.
    static void Damage(const std::string& path) {
        auto bytes = *engine::ReadFile(path);
        bytes.back() ^= 1;
        engine::WriteFile(path, bytes);
    }

    DeviceFolder device;
};

TEST_F(SaveDataTest, ANewDeviceHasDefaultSettingsAndAnIdentifier) {
    EXPECT_EQ(SaveDataUtility::GetInt("id"), -1);
    EXPECT_EQ(SaveDataUtility::GetInt("isRegisterd"), -1);
    EXPECT_EQ(SaveDataUtility::GetString("masterVersion"), "0");
    EXPECT_EQ(SaveDataUtility::GetFloat("bgm"), 1.0f);

    // Starting with default settings doesn't write them; the identifier is saved at once.
    EXPECT_FALSE(files::exists(SettingsFile()));
    EXPECT_TRUE(files::exists(IdentifierFile()));
    EXPECT_EQ(SaveDataUtility::GetUUID().size(), 36u);

    SaveDataUtility::InitialLanguage = 3;
    Restart();
    EXPECT_EQ(SaveDataUtility::GetInt("language"), 3);
    // InitialLanguage is static, so it must return to 4 for the tests that run later in the same
    // process.
    SaveDataUtility::InitialLanguage = 4;
}

TEST_F(SaveDataTest, SettingsAndIdentifierSurviveARestart) {
    const std::string identifier = SaveDataUtility::GetUUID();
    SaveDataUtility::Set("id", "Überclub \"1\"\n\xF0\x9F\x98\x80");
    SaveDataUtility::Set("bgm", 0.3f);
    SaveDataUtility::Set("own", 12);
    SaveDataUtility::SaveUserData();
    SaveDataUtility::Set("own", 13);  // isn't saved

    Restart();

    EXPECT_EQ(SaveDataUtility::GetUUID(), identifier);
    EXPECT_EQ(SaveDataUtility::GetString("id"), "Überclub \"1\"\n\xF0\x9F\x98\x80");
    EXPECT_EQ(SaveDataUtility::GetFloat("bgm"), 0.3f);
    EXPECT_EQ(SaveDataUtility::GetFloat("sound"), 1.0f);
    EXPECT_EQ(SaveDataUtility::GetInt("own"), 12);
}

TEST_F(SaveDataTest, SavingIsRetriedUntilItSucceeds) {
    // A folder is where the file should be.
    files::remove(SettingsFile());
    // The entry inside makes sure that the folder isn't empty, so it can't simply be replaced by a
    // file.
    files::create_directories(SettingsFile() + "/in the way");
    SaveDataUtility::Set("language", 3);
    SaveDataUtility::SaveUserData();
    // The second save happens while the first is still failing. The retry must write both changes.
    SaveDataUtility::Set("bgm", 0.5f);
    SaveDataUtility::SaveUserData();

    files::remove_all(SettingsFile());
    // One long frame of 1.1 seconds lets the retry become due. No further call to SaveUserData is
    // made.
    engine::StepFrame(1.1);

    Restart();
    EXPECT_EQ(SaveDataUtility::GetInt("language"), 3);
    EXPECT_EQ(SaveDataUtility::GetFloat("bgm"), 0.5f);
}

TEST_F(SaveDataTest, WritesSettingsAsJson) {
    SaveDataUtility::Set("tutorialID", "é/\x7F\t");
    SaveDataUtility::SaveUserData();

    std::string text;
    ASSERT_TRUE(SaveDataUtility::EncryptLoad("UserData", text));

    EXPECT_TRUE(text.starts_with(R"({"id":-1,"bgm":1,"sound":1,"rosterFootballerConditionSort":22,)"))
        << text;
    EXPECT_NE(text.find(R"("tutorialID":"\u00e9/\u007f\t","firstScout":0)"), std::string::npos) << text;
    EXPECT_TRUE(text.ends_with(R"("DebugSelectServer":-1})")) << text;
}

TEST_F(SaveDataTest, MissingSettingsGetTheirDefaults) {
    SaveDataUtility::EncryptSave("UserData", R"({"language":3,"firstScout":1})");
    Restart();

    EXPECT_EQ(SaveDataUtility::GetInt("language"), 3);
    EXPECT_EQ(SaveDataUtility::GetInt("MuseumAscendingSort"), 1);
    // A new device has -1 here, but an id that is absent from existing settings reads as 0.
    // MuseumAscendingSort, in contrast, gets its default of 1.
    EXPECT_EQ(SaveDataUtility::GetInt("id"), 0);

    // The capture begins after the read of id, so it holds just the message about isRegisterd.
    DebugLogCapture log;
    EXPECT_EQ(SaveDataUtility::GetInt("isRegisterd"), 0);
    EXPECT_EQ(log.Text(), "Not Exists isRegisterd: In SaveData\n");
}

TEST_F(SaveDataTest, TheIdentifierSurvivesTheLossOfOneCopy) {
    const std::string identifier = SaveDataUtility::GetUUID();
    SaveDataUtility::Set("isRegisterd", 1);
    SaveDataUtility::SaveUserData();

    // The first file comes up again at the end because its last round depends on the copy, which
    // was damaged and removed in the round before. It passes only if each start also repairs the
    // file that was lost.
    for (const auto& file : {IdentifierFile(), IdentifierCopy(), IdentifierFile()}) {
        Damage(file);
        Restart();
        EXPECT_EQ(SaveDataUtility::GetUUID(), identifier);

        files::remove(file);
        Restart();
        EXPECT_EQ(SaveDataUtility::GetUUID(), identifier);
    }

    // Losing one copy must not make the device count as new, which would reset this to -1.
    EXPECT_EQ(SaveDataUtility::GetInt("isRegisterd"), 1);
}

TEST_F(SaveDataTest, ThePassphraseSurvivesTheLossOfOneCopy) {
    DeploymentSettings::Set("passphrase", "");
    const std::string key = GetSavePassphrase();
    // Reading the passphrase must also repair the damaged file. Otherwise the second round would
    // leave both files damaged, and the key would change.
    for (const char* name : {"KeySave", "KeySaveCopy", "KeySave"}) {
        Damage(SaveDataUtility::GetPrivatePath() + name);
        EXPECT_EQ(GetSavePassphrase(), key) << name;
    }
}

TEST_F(SaveDataTest, ADeviceWithoutAReadableIdentifierIsTreatedAsNew) {
    const std::string identifier = SaveDataUtility::GetUUID();
    SaveDataUtility::Set("isRegisterd", 1);
    SaveDataUtility::Set("tutorialFinish", 1);
    SaveDataUtility::Set("language", 2);
    SaveDataUtility::SaveUserData();

    Damage(IdentifierFile());
    Damage(IdentifierCopy());
    // Kept for the comparison at the end, because the restarts write a new identifier to the same
    // path.
    const auto damaged = *engine::ReadFile(IdentifierFile());

    for (int start = 0; start < 2; ++start) {  // the result must be the same after another restart
        Restart();
        // The registration and the tutorial progress belong to the lost identifier and are reset,
        // while the language is kept.
        EXPECT_EQ(SaveDataUtility::GetInt("isRegisterd"), -1);
        EXPECT_EQ(SaveDataUtility::GetInt("tutorialFinish"), 0);
        EXPECT_EQ(SaveDataUtility::GetInt("language"), 2);
        EXPECT_EQ(SaveDataUtility::GetUUID().size(), 36u);
        EXPECT_NE(SaveDataUtility::GetUUID(), identifier);
    }

    // The unreadable bytes are set aside unchanged, and the second restart must not overwrite
    // them.
    EXPECT_EQ(*engine::ReadFile(IdentifierFile() + ".damaged"), damaged);
    EXPECT_TRUE(files::exists(IdentifierCopy() + ".damaged"));
}

TEST_F(SaveDataTest, TheCorrectPassphraseRestoresTheIdentifier) {
    const std::string identifier = SaveDataUtility::GetUUID();

    EncryptUtility::EncryptPassphraseFunc = [] { return "moss"; };
    Restart();
    // The files can't be read with this passphrase, so the game continues with a new identifier.
    // The old one must stay on the device for the restarts below.
    EXPECT_NE(SaveDataUtility::GetUUID(), identifier);

    EncryptUtility::EncryptPassphraseFunc = [] { return "grass"; };
    // The second start checks that the restored identifier was also stored, not just found once.
    for (int start = 0; start < 2; ++start) {
        Restart();
        EXPECT_EQ(SaveDataUtility::GetUUID(), identifier);
    }
}

TEST_F(SaveDataTest, DamagedSettingsAreReset) {
    const std::string identifier = SaveDataUtility::GetUUID();
    // The texts include valid JSON that isn't an object and an object that breaks off.
    for (const char* text : {"", "[1,2]", "{\"language\":"}) {
        SaveDataUtility::EncryptSave("UserData", text);
        Restart();
        EXPECT_EQ(SaveDataUtility::GetInt("language"), 4) << text;
        EXPECT_EQ(SaveDataUtility::GetInt("isRegisterd"), -1) << text;
    }
    // The identifier has its own files, so resetting the settings leaves it alone.
    EXPECT_EQ(SaveDataUtility::GetUUID(), identifier);
}

// Must run in the root folder of the project, because it uses the relative path of device_file.py.
TEST_F(SaveDataTest, OtherProgramsCanReadAndWriteTheFiles) {
    const std::string script = "python3 tests/game/core/device_file.py";

    const std::string out = (device.path / "out").string();
    ASSERT_EQ(std::system((script + " read " + IdentifierFile() + " grass > " + out).c_str()), 0);
    std::string text;
    // Reading with >> stops at white space, so a line break after the identifier isn't part of the
    // text.
    std::ifstream(out) >> text;
    EXPECT_EQ(text, SaveDataUtility::GetUUID());

    std::string newIdentifier(200, 'u');  // long enough that its length is stored in more than one byte
    // Only one of the two files is changed. The game must prefer it to the copy, which still holds
    // the old identifier.
    ASSERT_EQ(std::system((script + " write " + IdentifierFile() + " grass " + newIdentifier).c_str()), 0);
    Restart();
    EXPECT_EQ(SaveDataUtility::GetUUID(), newIdentifier);
}

TEST_F(SaveDataTest, ACrashWhileSavingKeepsValidSettings) {
    constexpr std::size_t textLength = 200000;  // makes it likely that a crash interrupts saving
    SaveDataUtility::Set("tutorialID", std::string(textLength, '0'));
    SaveDataUtility::SaveUserData();

    const std::string identifier = SaveDataUtility::GetUUID();
    for (int round = 0; round < 5; ++round) {
        const pid_t child = fork();
        // The child saves without end and never returns to the test framework; only the signal
        // stops it.
        if (child == 0) {
            for (int i = 0;; ++i) {
                SaveDataUtility::Set("tutorialID", std::string(textLength, static_cast<char>('0' + i % 10)));
                SaveDataUtility::SaveUserData();
            }
        }
        // The delay grows from 20 to 32 milliseconds over the five rounds, so that the kill hits
        // different moments of saving.
        usleep(20000 + round * 3000);
        kill(child, SIGKILL);
        // Waits until the child is gone, so that it can't write while Restart reads the files.
        waitpid(child, nullptr, 0);

        Restart();
        const std::string value = SaveDataUtility::GetString("tutorialID");
        // Each save uses a single repeated digit, so a mixture of two saves or a shortened text
        // fails. For an empty value the question mark avoids reading value[0] and makes the
        // comparison fail.
        EXPECT_EQ(value, std::string(textLength, value.empty() ? '?' : value[0]));
        EXPECT_EQ(SaveDataUtility::GetUUID(), identifier);
    }
}

}  // namespace
