/*
 * Checks the mixer by reading the samples it makes, mostly without a device: a test calls the
 * mixer itself and looks at the last frame of a hundredth of a second. Loop steps move playing
 * sounds on as well, which is how their ends are tested. Group volumes and the echo of a place
 * belong to the whole mixer and outlive a test, so they are set back. Two tests open devices of
 * SDL and wait in real time, and the last ones examine the composer and the game's own sounds.
 */
#include <numeric>
#include <thread>

#include "engine/audio/AudioSource.h"
#include "engine/audio/Composer.h"
#include "engine/world/Camera.h"
#include "tests/engine/ContentFixture.h"

class AudioTest : public ContentFixture {
protected:
    // Volumes are in decibels, so 0 is full. Hear comes last because sources that have just been
    // cleared still need a moment of mixing to fade, which the next test would hear.
    void TearDown() override {
        AudioMixer::SetVolume(AudioGroup::Master, 0);
        AudioMixer::SetVolume(AudioGroup::Music, 0);
        ContentFixture::TearDown();
        Hear();  // what was playing fades out
    }
    // Half as loud as can be, all the time; a second long unless told.
    static std::shared_ptr<AudioClip> Clip(float seconds = 1) {
        // Samples lie left, right, left, right, hence twice 44100 a second; 16384 of 32768 is the
        // 0.5 that the tests expect to hear.
        auto clip = std::make_shared<AudioClip>();
        clip->samples.assign(size_t(seconds * 44100) * 2, 16384);
        return clip;
    }
    // Passing no clip gives a silent source that a test can set up before it calls Play itself.
    static AudioSource& Source(std::shared_ptr<AudioClip> clip) {
        auto& source = SceneObject::Create("sound").Add<AudioSource>();
        source.clip = std::move(clip);
        source.Play();
        return source;
    }
    // How loud the next hundredth of a second ends, left and right.
    static std::pair<float, float> Hear() {
        // 441 frames of two channels. Only the last frame is returned, because a change of volume
        // glides over the beginning.
        std::vector<float> stereo(882);
        AudioMixer::Mix(stereo);
        return {stereo[880], stereo[881]};
    }
};

// Sounds follow the seconds of the step and not the time scale, which is 0 here. After 0.6 seconds
// the fast one is over, as it takes 1 / 2 = 0.5.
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
    // Play after Pause resumes: 0.4 seconds were left, so the next step of 0.5 ends it. Had it
    // begun anew, it would still be playing.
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

// A hidden source ignores Play, and hiding one stops it. Being shown starts it as long as
// playOnAwake is set, also when its clip had already ended.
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
    // Compares each sample with the one before it on the same channel. Gliding from 0.5 to 0.25
    // over 441 frames takes steps of about 0.0006, while a jump would show as 0.25.
    for (size_t i = 2; i < stereo.size(); ++i) ASSERT_NEAR(stereo[i], stereo[i - 2], 0.002f);
    EXPECT_NEAR(stereo[880], 0.25f, 0.001f);

    AudioMixer::SetVolume(AudioGroup::Music, -80);
    // The first Hear lets the glide finish and its result is dropped; the second one is measured.
    // The same holds for the pairs below.
    EXPECT_NEAR((Hear(), Hear().first), 0.25f, 0.001f) << "another group";
    // -6.0206 decibels are a factor of 10^(-6.0206 / 20) = 0.5, which makes 0.125 of 0.25.
    AudioMixer::SetVolume(AudioGroup::Master, -6.0206f);
    EXPECT_NEAR((Hear(), Hear().first), 0.125f, 0.001f);
    // By the formula -50 would leave about 0.0008, more than the check allows: the lowest setting
    // has to be real silence.
    AudioMixer::SetVolume(AudioGroup::Master, -50);
    EXPECT_NEAR((Hear(), Hear().first), 0, 1e-6f) << "where the sliders end";
    AudioMixer::SetVolume(AudioGroup::Master, 0);

    source.SetMute(true);
    EXPECT_NEAR((Hear(), Hear().first), 0, 0.001f);
    source.SetMute(false);
    // Goes from 0.5 to 1 within a second, so it stands at 0.75 halfway.
    source.FadeVolume(1, 1);
    Loop::Step(0.5);
    EXPECT_NEAR(source.Volume(), 0.75f, 0.01f);
    Loop::Step(0.6);
    EXPECT_EQ(source.Volume(), 1);
}

// A hundred sounds of 0.5 would add up to 50. The mix is held just below 1 instead, and the side
// they are panned away from stays silent.
TEST_F(AudioTest, ManyAtOnceStayWithinWhatADeviceCanPlay) {
    AudioSource& source = Source(nullptr);
    source.pan = -1;
    for (int i = 0; i < 100; ++i) source.PlayOneShot(Clip());
    auto [left, right] = Hear();
    EXPECT_TRUE(left > 0.95f && left <= 1) << left;
    EXPECT_NEAR(right, 0, 1e-6f);
}

TEST_F(AudioTest, APlaceInTheWorldIsHeardFromTheCamera) {
    SceneObject& ear = SceneObject::Create("camera");
    ear.Add<Camera>();
    AudioSource& source = Source(nullptr);
    // At a distance of 1 a sound has its full 0.5, and by default twice the distance halves it: 2
    // gives 0.25 and 4 gives 0.125. The linear falloff yields (11 - 6) / (11 - 1) = 0.5 at 6. A
    // blend of one half lies midway between 0.5 outside the world and 0.25 at distance 2, which is
    // 0.375.
    struct {
        const char* name;
        Vec3 at;
        AudioSpace space;
        float left, right;
    } cases[] = {
        {"not in the world", {100, 0, 0}, {}, 0.5f, 0.5f},
        {"before the camera", {0, 0, 1}, {.blend = 1}, 0.5f, 0.5f},
        {"to the right, at twice the distance", {2, 0, 0}, {.blend = 1}, 0, 0.25f},
        {"to the left", {-4, 0, 0}, {.blend = 1}, 0.125f, 0},
        {"all around", {-4, 0, 0}, {.blend = 1, .spread = 180}, 0.125f, 0.125f},
        {"half the way",
         {0, 0, 6},
         {.blend = 1, .rolloff = AudioRolloff::Linear, .maxDistance = 11},
         0.25f,
         0.25f},
        {"too far", {0, 0, 20}, {.blend = 1, .rolloff = AudioRolloff::Linear, .maxDistance = 11}, 0, 0},
        {"half in the world", {0, 0, 2}, {.blend = 0.5f}, 0.375f, 0.375f},
    };
    for (auto& c : cases) {
        source.Stop();
        source.Holder().position = c.at;
        source.space = c.space;
        source.clip = Clip();
        source.Play();
        auto [left, right] = Hear();
        EXPECT_NEAR(left, c.left, 0.002f) << c.name;
        EXPECT_NEAR(right, c.right, 0.002f) << c.name;
    }
    source.space = {.blend = 1};
    source.clip = Clip(10);
    source.Play();
    // 99 steps of 0.1 are 9.9 seconds, so at its own pitch the clip of ten would still be playing.
    // The source ends about 60 before the camera and never passes it, so it only ever comes
    // nearer.
    for (int i = 0; i < 99; ++i) {  // comes nearer at a quarter of the speed of sound
        source.Holder().position = {0, 0, 900 - float(i) * 8.575f};
        Loop::Step(0.1);
    }
    EXPECT_FALSE(source.IsPlaying()) << "its sound is higher, and over sooner";
}

// A lower number is more important. The crowd takes up every place on the left and the speaker is
// on the right, so the right channel alone tells whether the speaker got one.
TEST_F(AudioTest, TheLeastImportantFallSilentWhenTooManySound) {
    AudioSource& crowd = Source(nullptr);
    crowd.pan = -1;
    crowd.priority = 200;
    for (size_t i = 0; i < AudioMixer::kAtOnce; ++i) crowd.PlayOneShot(Clip());
    AudioSource& speaker = Source(nullptr);
    speaker.pan = 1;
    speaker.priority = 100;
    speaker.clip = Clip();
    speaker.Play();
    EXPECT_NEAR(Hear().second, 0.5f, 0.001f);
    speaker.priority = 201;
    speaker.Play();
    EXPECT_NEAR((Hear(), Hear().second), 0, 1e-6f);
    // Being silenced doesn't stop a sound: its time goes on, and it counts as playing.
    EXPECT_TRUE(speaker.IsPlaying());
}

TEST_F(AudioTest, PlacesEchoAndMuffleWhatDoesNotBypassThem) {
    auto click = Clip(0.005f);
    auto whistle = Clip();
    // `i / 2` is the frame. Two frames up and two down make a tone of 44100 / 4 = 11025 Hz, far
    // above the 500 at which it gets muffled, with a level of 9000 / 32768 = 0.27.
    for (size_t i = 0; i < whistle->samples.size(); ++i) whistle->samples[i] = i / 2 % 4 < 2 ? 9000 : -9000;
    AudioSource& source = Source(nullptr);
    // How loud a hundredth of a second is on average, after `skip` hundredths.
    auto loudness = [&](const std::shared_ptr<AudioClip>& clip, AudioEffects effects, int skip) {
        for (int i = 0; i < 1000; ++i) Hear();  // until the last one's echo is gone
        source.effects = effects;
        source.PlayOneShot(clip);
        while (skip--) Hear();
        std::vector<float> stereo(882);
        AudioMixer::Mix(stereo);
        source.Stop();
        return std::accumulate(stereo.begin(), stereo.end(), 0.0f,
                               [](float sum, float sample) { return sum + std::abs(sample); }) /
               882;
    };
    // The click lasts 0.005 seconds and listening starts after 0.1, so whatever is heard then is
    // echo.
    EXPECT_LT(loudness(click, {}, 10), 1e-4f);
    AudioMixer::SetPlace(1, 0);
    EXPECT_GT(loudness(click, {}, 10), 0.01f);
    EXPECT_LT(loudness(click, {.bypassEcho = true}, 10), 1e-4f);
    AudioMixer::SetPlace(0, 500);
    EXPECT_LT(loudness(whistle, {}, 2), 0.05f);
    EXPECT_GT(loudness(whistle, {.bypassListener = true}, 2), 0.2f);
    // Takes the place's effects away again, so that the last two checks hear only the source's own
    // muffling, and later tests none.
    AudioMixer::SetPlace(0, 0);
    EXPECT_LT(loudness(whistle, {.muffled = 500}, 2), 0.05f);
    EXPECT_GT(loudness(whistle, {.muffled = 500, .bypassOwn = true}, 2), 0.2f);
}

// SDL's own stand-in for a device asks for sound from a thread of its own, in real time.
TEST_F(AudioTest, ADevicePlaysOnItsOwnThread) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(AudioMixer::OpenDevice());
    AudioSource& source = Source(Clip(0.05f));
    source.SetVolume(0.5f);
    // Waits up to two seconds for a sound of 0.05, since the device's thread keeps its own time.
    for (int i = 0; i < 200 && source.IsPlaying(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_FALSE(source.IsPlaying());

    source.clip = Clip();
    source.Play();
    Loop::Pause(true);
    Loop::Step(0.1);
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    // Closed first, so that the device's thread no longer takes samples while Hear mixes on this
    // one.
    AudioMixer::CloseDevice();
    EXPECT_EQ(Hear().first, 0) << "nobody sees the game";
    Loop::Pause(false);
    Loop::Step(0.1);
    EXPECT_GT((Hear(), Hear().first), 0) << "it goes on";
}

// SDL takes a file that can't be written for a device that was pulled out.
TEST_F(AudioTest, WhenADeviceGoesTheNextOnePlays) {
    const std::string next = testing::TempDir() + "next-device";
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", "/dev/full", 1);
    ASSERT_TRUE(AudioMixer::OpenDevice());
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    // The first device has opened its file already, so the new name counts only for the one opened
    // after it fails. Sound in that file proves that a second device took over.
    setenv("SDL_DISKAUDIOFILE", next.c_str(), 1);
    Loop::Step(0.1);
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    AudioMixer::CloseDevice();
    EXPECT_TRUE(std::filesystem::exists(next) && std::filesystem::file_size(next) > 0);
}

TEST_F(AudioTest, ReadsFilesAndTheirOwnRate) {
    // Half a second of one channel at 8000 frames a second.
    std::string data(8000, '\x10');
    // Gives the lowest `bytes` bytes of a number, as a WAV header wants them, provided the machine
    // itself stores the lowest byte first.
    auto word = [](uint32_t value, int bytes) {
        return std::string(reinterpret_cast<const char*>(&value), size_t(bytes));
    };
    // One channel of 16 bits at 8000 frames makes 16000 bytes a second, so 8000 bytes of data last
    // half a second. The size after RIFF counts the 36 bytes of header that follow it as well.
    Write("Beep.wav", "RIFF" + word(36 + 8000, 4) + "WAVEfmt " + word(16, 4) + word(1, 2) + word(1, 2) +
                          word(8000, 4) + word(16000, 4) + word(2, 2) + word(16, 2) + "data" + word(8000, 4) +
                          data);
    Write("Broken.ogg", "no sound");
    Open();
    EXPECT_NEAR(Content::Get<AudioClip>("Beep")->Length(), 0.5f, 0.001f);
    // Both bytes of every sample are 0x10, which makes 0x1010 whatever their order.
    EXPECT_EQ(Content::Get<AudioClip>("Beep")->samples[1], 0x1010);
    EXPECT_THROW(Content::Get<AudioClip>("Broken"), IOException);
}

TEST_F(AudioTest, ComposesWhatTheNotesSay) {
    auto clip = Compose("loop tempo=120 volume=0.5\n flute A4 . |\n  C5+E5:2\n drum C3 pan=0.5", "a");
    // At 120 beats a minute a beat is half a second: one for A4, one of rest and two for the chord
    // make four beats, or two seconds.
    EXPECT_NEAR(clip->Length(), 2, 0.001f);
    // `volume` sets the loudest sample of the finished mix: half of 32768.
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
        {"sound tempo=0.001\n flute A4", "a:1: it takes longer than five minutes"},
        {"sound\n flute A4:9e9", "a:1: it takes longer than five minutes"},
        {"sound\n flute A4:99\n drum .:0.0000001",
         "a:1: there are too many notes, those included that begin again"},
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
        // `read` returns a job, and the second pair of parentheses runs it right here.
        auto clip = std::static_pointer_cast<AudioClip>(at.loader->read(at)());
        const auto& samples = clip->samples;
        double energy = 0, soon = 0;
        int peak = 0, steepest = 0;
        for (size_t i = 0; i < samples.size(); ++i) {
            peak = std::max(peak, std::abs(int(samples[i])));
            energy += double(samples[i]) * samples[i];
            // Two samples a frame, so three times the rate is a second and a half. For a shorter
            // clip `soon` ends up as the whole energy.
            if (i < size_t(clip->rate) * 3) soon = energy;  // within a second and a half
            if (i > 1) steepest = std::max(steepest, std::abs(samples[i] - samples[i - 2]));
        }
        EXPECT_LT(peak, 32700) << at.key;
        EXPECT_GT(std::sqrt(energy / double(samples.size())), 200) << at.key;
        // Compares the first and last frame of the left channel. Where a loop closes, the jump may
        // be no larger than the steepest one inside the sound.
        EXPECT_LE(std::abs(samples[0] - samples[samples.size() - 2]), steepest) << at.key;
        // Fights have many a second, which would run together to one noise.
        if (at.key.ends_with("_SkillSE")) EXPECT_GT(soon, energy * 0.9) << at.key;
    }
}

// Exactly one match is asked for: none would leave a fight without its sound, and two would mean
// that files or families overlap.
TEST(Sounds, FamiliesOfKeysShareOne) {
    FolderCatalog content("content");
    for (const char* key :
         {"11001_BattleMusic", "12003_BattleMusic", "12_AmbientMusic", "3_Expedition", "101_SkillSE"})
        EXPECT_EQ(content.Locate(key, typeid(AudioClip)).size(), 1u) << key;
}
