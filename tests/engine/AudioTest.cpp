#include <thread>

#include "engine/audio/AudioSource.h"
#include "engine/audio/Composer.h"
#include "tests/engine/ContentFixture.h"

class AudioTest : public ContentFixture {
protected:
    void TearDown() override {
        AudioMixer::SetVolume(AudioGroup::Master, 0);
        AudioMixer::SetVolume(AudioGroup::Music, 0);
        ContentFixture::TearDown();
    }
    // Half as loud as can be, all the time; a second long unless told.
    static std::shared_ptr<AudioClip> Clip(float seconds = 1) {
        auto clip = std::make_shared<AudioClip>();
        clip->samples.assign(size_t(seconds * 44100) * 2, 16384);
        return clip;
    }
    static AudioSource& Source(std::shared_ptr<AudioClip> clip) {
        auto& source = SceneObject::Create("sound").Add<AudioSource>();
        source.clip = std::move(clip);
        source.Play();
        return source;
    }
    // How loud the next hundredth of a second ends, left and right.
    static std::pair<float, float> Hear() {
        std::vector<float> stereo(882);
        AudioMixer::Mix(stereo);
        return {stereo[880], stereo[881]};
    }
};

TEST_F(AudioTest, TimePassesWithoutADevice) {
    AudioSource &once = Source(Clip()), &loop = Source(nullptr), &fast = Source(nullptr);
    loop.clip = fast.clip = Clip();
    loop.loop = true;
    fast.pitch = 2;
    loop.Play();
    fast.Play();
    Clock::SetTimeScale(0);
    Loop::Step(0.6);
    EXPECT_TRUE(once.IsPlaying() && loop.IsPlaying() && !fast.IsPlaying());
    once.Pause();
    Loop::Step(5);
    EXPECT_FALSE(once.IsPlaying());
    once.Play();
    EXPECT_TRUE(once.IsPlaying()) << "goes on";
    Loop::Step(0.5);
    EXPECT_TRUE(!once.IsPlaying() && loop.IsPlaying());
    once.PlayOneShot(Clip(2));
    EXPECT_TRUE(once.IsPlaying());
    once.Stop();
    EXPECT_FALSE(once.IsPlaying());
    Clock::SetTimeScale(1);
}

TEST_F(AudioTest, ShowingItStartsItEachTime) {
    AudioSource& source = Source(Clip());
    Loop::Step(2);
    source.SetActive(false);
    source.Play();
    EXPECT_FALSE(source.IsPlaying());
    source.SetActive(true);
    EXPECT_TRUE(source.IsPlaying());
    source.SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
    source.playOnAwake = false;
    source.SetActive(true);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioTest, VolumesCountAtOnceAndWithoutAClick) {
    AudioSource& source = Source(Clip(60));
    EXPECT_NEAR(Hear().first, 0.5f, 0.001f);
    source.SetVolume(0.5f);
    std::vector<float> stereo(882);
    AudioMixer::Mix(stereo);
    for (size_t i = 2; i < stereo.size(); ++i) ASSERT_NEAR(stereo[i], stereo[i - 2], 0.002f);
    EXPECT_NEAR(stereo[880], 0.25f, 0.001f);

    AudioMixer::SetVolume(AudioGroup::Music, -80);
    EXPECT_NEAR((Hear(), Hear().first), 0.25f, 0.001f) << "another group";
    AudioMixer::SetVolume(AudioGroup::Master, -6.0206f);
    EXPECT_NEAR((Hear(), Hear().first), 0.125f, 0.001f);
    AudioMixer::SetVolume(AudioGroup::Master, 0);

    source.SetMute(true);
    EXPECT_NEAR((Hear(), Hear().first), 0, 0.001f);
    source.SetMute(false);
    source.FadeVolume(1, 1);
    Loop::Step(0.5);
    EXPECT_NEAR(source.Volume(), 0.75f, 0.01f);
    Loop::Step(0.6);
    EXPECT_EQ(source.Volume(), 1);
}

TEST_F(AudioTest, ManyAtOnceStayWithinWhatADeviceCanPlay) {
    AudioSource& source = Source(nullptr);
    source.pan = -1;
    for (int i = 0; i < 100; ++i) source.PlayOneShot(Clip());
    auto [left, right] = Hear();
    EXPECT_TRUE(left > 0.95f && left <= 1) << left;
    EXPECT_EQ(right, 0);
}

// SDL's own stand-in for a device asks for sound from a thread of its own, in real time.
TEST_F(AudioTest, ADevicePlaysOnItsOwnThread) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(AudioMixer::OpenDevice());
    AudioSource& source = Source(Clip(0.05f));
    source.SetVolume(0.5f);
    for (int i = 0; i < 200 && source.IsPlaying(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_FALSE(source.IsPlaying());
    AudioMixer::CloseDevice();
}

TEST_F(AudioTest, ReadsFilesAndTheirOwnRate) {
    // Half a second of one channel at 8000 frames a second.
    std::string data(8000, '\x10');
    auto word = [](uint32_t value, int bytes) {
        return std::string(reinterpret_cast<const char*>(&value), size_t(bytes));
    };
    Write("Beep.wav", "RIFF" + word(36 + 8000, 4) + "WAVEfmt " + word(16, 4) + word(1, 2) + word(1, 2) +
                          word(8000, 4) + word(16000, 4) + word(2, 2) + word(16, 2) + "data" + word(8000, 4) +
                          data);
    Write("Broken.ogg", "no sound");
    Open();
    EXPECT_NEAR(Content::Get<AudioClip>("Beep")->Length(), 0.5f, 0.001f);
    EXPECT_EQ(Content::Get<AudioClip>("Beep")->samples[1], 0x1010);
    EXPECT_THROW(Content::Get<AudioClip>("Broken"), IOException);
}

TEST_F(AudioTest, ComposesWhatTheNotesSay) {
    auto clip = Compose("loop tempo=120 volume=0.5\n flute A4 . |\n  C5+E5:2\n drum C3 pan=0.5", "a");
    EXPECT_NEAR(clip->Length(), 2, 0.001f);
    EXPECT_NEAR(*std::max_element(clip->samples.begin(), clip->samples.end()), 16384, 400);
    struct {
        const char* text;
        const char* problem;
    } cases[] = {
        {"sound\n flute H4", "a:2: \"H4\" is no note"},
        {"sound\n flute A4\n  A4:0", "a:3: \"A4:0\" has no length"},
        {"sound\n flute", "a:2: the flute has no notes"},
        {"sound\n kazoo A4", "a:2: there is no instrument \"kazoo\""},
        {"sound volumen=1", "a:1: there is no setting \"volumen\""},
        {"noise", "a:1: a sound file begins with \"sound\" or \"loop\""},
    };
    for (auto& c : cases) {
        try {
            Compose(c.text, "a");
            ADD_FAILURE() << c.text;
        } catch (const FormatException& e) {
            EXPECT_EQ(e.Message(), c.problem);
        }
    }
}

// Every sound of the game: heard, never distorted, and without a click at its ends or where it begins again.
TEST(Sounds, AllAreClean) {
    for (const AssetLocation& at : FolderCatalog("content").All(typeid(AudioClip))) {
        auto clip = std::static_pointer_cast<AudioClip>(at.loader->read(at)());
        const auto& samples = clip->samples;
        double energy = 0;
        int peak = 0, steepest = 0;
        for (size_t i = 0; i < samples.size(); ++i) {
            peak = std::max(peak, std::abs(int(samples[i])));
            energy += double(samples[i]) * samples[i];
            if (i > 1) steepest = std::max(steepest, std::abs(samples[i] - samples[i - 2]));
        }
        EXPECT_LT(peak, 32700) << at.key;
        EXPECT_GT(std::sqrt(energy / double(samples.size())), 200) << at.key;
        EXPECT_LE(std::abs(samples[0] - samples[samples.size() - 2]), steepest) << at.key;
    }
}

TEST(Sounds, FamiliesOfKeysShareOne) {
    FolderCatalog content("content");
    for (const char* key :
         {"11001_BattleMusic", "12003_BattleMusic", "12_AmbientMusic", "3_Expedition", "101_SkillSE"})
        EXPECT_EQ(content.Locate(key, typeid(AudioClip)).size(), 1u) << key;
}
