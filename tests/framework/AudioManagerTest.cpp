/*
 * Tests the sounds of the program: stored volumes, the round of music sources that are lent and
 * taken back, sound effects, and the component that plays a clip while its object is active.
 * Sources are taken with PlayMusic or GetMusicSource and handed back with RecycleMusicSource, at
 * once or after the clip's time, and Loop::Step lets those waits go on. The time scale is shared
 * by the whole program, so TearDown sets it back to 1.
 */
#include "engine/platform/StoredSettings.h"
#include "framework/audio/ZVAudioSource.h"
#include "tests/engine/ContentFixture.h"

using namespace Zavel;

class AudioManagerTest : public ContentFixture {
protected:
    void SetUp() override {
        ContentFixture::SetUp();
        StoredSettings::Open("");
    }
    void TearDown() override {
        ContentFixture::TearDown();
        Clock::SetTimeScale(1);
    }
    static std::shared_ptr<AudioClip> Clip(int seconds) {
        auto clip = std::make_shared<AudioClip>();
        clip->samples.resize(size_t(seconds) * 44100 * 2);
        return clip;
    }
};

TEST_F(AudioManagerTest, KeepsTheVolumesThatAreToStay) {
    EXPECT_EQ(AudioManager::MusicVolume(), 0);
    EXPECT_TRUE(StoredSettings::Has("Audio.MasterVolume") && StoredSettings::Has("Audio.SoundEffectVolume"));
    AudioManager::SetMusicVolume(-12, true);
    // The second argument says whether the value is stored: -20 counts until the loop is cleared,
    // then -12 is read back.
    AudioManager::SetMusicVolume(-20, false);
    EXPECT_EQ(AudioManager::MusicVolume(), -20);
    Loop::Clear();  // as the next start of the program
    EXPECT_EQ(AudioManager::MusicVolume(), -12);
}

TEST_F(AudioManagerTest, MusicSourcesGoRoundOldestFirst) {
    Ref<AudioSource> first = AudioManager::PlayMusic(Clip(2)), second = AudioManager::PlayMusic(Clip(2));
    EXPECT_TRUE(first != second && first->IsPlaying() && first->loop && first->group == AudioGroup::Music);
    first->loop = false;
    first->SetVolume(0.1f);
    std::weak_ptr<AudioClip> tune = first->clip;
    AudioManager::RecycleMusicSource(first, false);
    EXPECT_TRUE(!first->IsActive() && !first->clip);
    Loop::Step(0.1);
    EXPECT_TRUE(tune.expired()) << "a tune takes megabytes";
    // Handing back twice must count once, or the third GetMusicSource would lend the second source
    // again.
    AudioManager::RecycleMusicSource(second, false);
    AudioManager::RecycleMusicSource(second, false);
    EXPECT_EQ(AudioManager::GetMusicSource(), first);
    EXPECT_TRUE(first->loop && first->Volume() == 1) << "nothing of the last borrower stays";
    EXPECT_EQ(AudioManager::GetMusicSource(), second);
    EXPECT_NE(AudioManager::GetMusicSource(), second);
}

TEST_F(AudioManagerTest, WaitsForTheClipByTheTimeScale) {
    struct {
        // The wait is the clip's length times the scale: 2 s at scale 2 end after 4 s, between 3.9
        // and 4.1. At scale 0 there is no length left, yet the source outlives the first short
        // step.
        float scale, before, after;
    } cases[] = {{1, 1.9f, 0.2f}, {2, 3.9f, 0.2f}, {0, 0.01f, 0.02f}};
    for (auto& c : cases) {
        Clock::SetTimeScale(c.scale);
        Ref<AudioSource> source = AudioManager::PlayMusic(Clip(2));
        AudioManager::RecycleMusicSource(source, true);
        Loop::Step(c.before);
        EXPECT_TRUE(source->IsActive()) << c.scale;
        Loop::Step(c.after);
        EXPECT_FALSE(source->IsActive()) << c.scale;
    }
    Ref<AudioSource> lost = AudioManager::PlayMusic(Clip(1));
    AudioManager::RecycleMusicSource(lost, true);
    Destroy(lost->Holder());
    Loop::Step(2);
    EXPECT_EQ(log, "");
}

TEST_F(AudioManagerTest, PlaysByKeyAndLeavesOutWhatIsMissing) {
    Write("Ding.sound", "sound\n bell C6");
    Open();
    AudioManager::PlaySoundEffect("Ding");
    Ref<AudioSource> effects = Loop::Roots()[0]->FindNamed("SoundEffect")->Get<AudioSource>();
    EXPECT_TRUE(effects->IsPlaying());
    auto ding = effects->clip;
    AudioManager::PlaySoundEffect("Dong");
    AudioManager::PlaySoundEffect(std::shared_ptr<AudioClip>());
    EXPECT_TRUE(ding && effects->clip == ding);
    EXPECT_EQ(AudioManager::PlayMusic("Ding").Result()->clip, ding);
    EXPECT_FALSE(AudioManager::PlayMusic("Dong").Result()->clip);
    EXPECT_EQ(log, "");
}

// A team that strikes together is heard, not felt.
TEST_F(AudioManagerTest, OneEffectManyTimesAtOnceSoundsOnce) {
    // A constant sample lets one value stand for the loudness. The buffer is 441 stereo frames, 10
    // ms, read at its last frame, and the 2 s step lets the 1 s clip run out before the next
    // measurement.
    auto loudness = [](int times) {
        auto clip = Clip(1);
        std::fill(clip->samples.begin(), clip->samples.end(), 8192);
        for (int i = 0; i < times; ++i) AudioManager::PlaySoundEffect(clip);
        std::vector<float> stereo(882);
        AudioMixer::Mix(stereo);
        Loop::Step(2);
        return stereo[880];
    };
    EXPECT_NEAR(loudness(7), loudness(1), 0.001f);
}

TEST_F(AudioManagerTest, AScreensSoundPlaysWhileItIsShown) {
    Write("Ding.sound", "loop tempo=30\n bell C6");
    Open();
    SceneObject& holder = SceneObject::Create("sound");
    // Held inactive so that the clip, parsed into its field by name, is in place before the
    // component first wakes.
    holder.SetActive(false);
    auto& sound = holder.Add<ZVAudioSource>();
    const Field* clip = sound.Type().FindField("_audioClip");
    clip->type->parse(clip->at(&sound), "Ding");
    holder.SetActive(true);
    Ref<AudioSource> source = sound.GetAudioSource();
    EXPECT_TRUE(source->IsPlaying());
    sound.SetVolume(0.5f);
    EXPECT_EQ(source->Volume(), 0.5f);
    holder.SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
    holder.SetActive(true);
    EXPECT_TRUE(source->IsPlaying()) << "each time";
    Destroy(holder);
    EXPECT_FALSE(source->clip);
    // The destroyed component has let go of the clip, but the source is not free yet; it is lent
    // again after the step below.
    EXPECT_NE(AudioManager::GetMusicSource(), source);
    Loop::Step(2.1);
    EXPECT_EQ(AudioManager::GetMusicSource(), source);
}
