/*
 * Plays music and effects through one hidden manager that is made on first use and restores the
 * stored volumes. Music sources are cloned from a template, lent out by a pool and reset when they
 * come back through Recycle. Effects all go through a single source, after IsNew has dropped
 * repeats that come too close together. The public functions are thin wrappers that reach this
 * shared state through Instance.
 */
#include "framework/audio/AudioManager.h"

#include "engine/core/Clock.h"
#include "engine/platform/StoredSettings.h"
#include "framework/ObjectPool.h"
#include "framework/content/ZVAddressable.h"

namespace Zavel {

namespace {

struct StoredVolume {
    AudioGroup group;
    const char* key;
};
constexpr StoredVolume kMaster{AudioGroup::Master, "Audio.MasterVolume"},
    kMusic{AudioGroup::Music, "Audio.MusicVolume"},
    kSoundEffect{AudioGroup::SoundEffect, "Audio.SoundEffectVolume"};

// Lives as long as its scene object, which survives changes of scene.
class AudioManagerImpl {
public:
    static AudioManagerImpl& Instance() {
        static std::unique_ptr<AudioManagerImpl> instance;
        // Builds the manager anew if its scene object is gone, because the sources below that
        // object are of no use without it.
        if (!instance || !instance->m_This) instance.reset(new AudioManagerImpl);
        return *instance;
    }

    void Set(const StoredVolume& volume, float value, bool isSet) {
        AudioMixer::SetVolume(volume.group, value);
        if (isSet) StoredSettings::Set(volume.key, value);
    }

    // Without a clip there is nothing to wait for, and the source goes back at once even if isWait
    // is set.
    Task<> Recycle(Ref<AudioSource> source, bool isWait) {
        if (source && isWait && source->clip) {
            // The length is read before the clip may be dropped below. A 3 s clip at time scale 2
            // gives a delay of 6000 ms; at 0 the floor of 0.01 makes it 30 ms.
            float seconds = source->clip->Length() * std::max(Clock::TimeScale(), 0.01f);
            if (!source->IsPlaying()) source->clip = nullptr;  // a tune takes megabytes
            co_await Delay(int64_t(seconds * 1000));
        }
        // Checked again because the source may have been destroyed during the wait.
        if (!source) co_return;
        source->Stop();
        // A borrower may have moved the source under an object of its scene; back under the
        // manager it outlives that scene.
        source->Holder().SetParent(m_This, true);
        source->SetActive(false);
        Reset(*source, AudioGroup::Music);
        m_AudioSourceMousePool.RecycleObject(source);
    }

    // Whole teams strike together; the same sound many times at once would only be louder.
    bool IsNew(const std::shared_ptr<AudioClip>& effect) {
        constexpr double kAtOnce = 0.05;  // seconds
        std::erase_if(m_Begun, [](const auto& begun) { return Clock::RealTime() - begun.second >= kAtOnce; });
        // emplace fails while the clip still has an entry, and a refused repeat does not renew the
        // time. With calls at 0, 0.03 and 0.06 s, the second is dropped and the third plays.
        return m_Begun.emplace(effect, Clock::RealTime()).second;
    }

    Ref<SceneObject> m_This;
    // The first is only the template for clones and is never lent out itself; the second plays all
    // effects.
    Ref<AudioSource> m_AudioSourceMouse, m_AudioSourceSoundEffect;
    Objects::ObjectPool<Ref<AudioSource>> m_AudioSourceMousePool;
    std::map<std::shared_ptr<AudioClip>, double> m_Begun;

private:
    // The pool is built while m_AudioSourceMouse is still empty; its factory looks the template up
    // through this when it runs, so the body must fill it before anyone borrows.
    AudioManagerImpl()
        : m_This(SceneObject::Create("AudioManager")), m_AudioSourceMousePool([this] {
              return Ref<AudioSource>(SceneObject::Clone(m_AudioSourceMouse, m_This));
          }) {
        m_This->KeepAcrossScenes();
        for (auto& volume : {kMaster, kMusic, kSoundEffect}) {
            // On the first start each volume is stored as 0 decibels, which is full.
            if (!StoredSettings::Has(volume.key)) StoredSettings::Set(volume.key, 0.0f);
            Set(volume, StoredSettings::GetFloat(volume.key), false);
        }
        m_AudioSourceMouse = MakeSource("Music", AudioGroup::Music);
        m_AudioSourceSoundEffect = MakeSource("SoundEffect", AudioGroup::SoundEffect);
    }

    AudioSource& MakeSource(const char* name, AudioGroup group) {
        auto& source = SceneObject::Create(name, m_This).Add<AudioSource>();
        Reset(source, group);
        return source;
    }

    // Nothing that a borrower set reaches the next one.
    static void Reset(AudioSource& source, AudioGroup group) {
        source.clip = nullptr;
        source.group = group;
        source.loop = group == AudioGroup::Music;
        source.playOnAwake = false;
        source.pitch = 1;
        source.pan = 0;
        source.priority = 128;
        source.space = {};
        source.effects = {};
        source.place = {};
        source.SetVolume(1);
        source.SetMute(false);
    }
};

}  // namespace

Ref<AudioSource> AudioManager::GetMusicSource() {
    return AudioManagerImpl::Instance().m_AudioSourceMousePool.GetObject();
}
void AudioManager::RecycleMusicSource(Ref<AudioSource> audioSource, bool isWait) {
    // Nobody awaits the task, so the caller goes on while the source may still be waiting for its
    // return.
    AudioManagerImpl::Instance().Recycle(std::move(audioSource), isWait);
}

Task<AudioManager::Clip> AudioManager::GetAudioAsset(std::string id) {
    return ZVAddressable::LoadAssetAsync<AudioClip>(std::move(id));
}

Ref<AudioSource> AudioManager::PlayMusic(Clip audioClip) {
    Ref<AudioSource> source = GetMusicSource();
    source->clip = std::move(audioClip);
    // A source from the pool may be hidden, so it is shown before it plays.
    source->SetActive(true);
    source->Play();
    return source;
}
Task<Ref<AudioSource>> AudioManager::PlayMusic(std::string id) {
    // The source is borrowed only once the clip has loaded, so none is held during the load.
    co_return PlayMusic(co_await GetAudioAsset(std::move(id)));
}

void AudioManager::PlaySoundEffect(const Clip& audioClip) {
    // The null test must come first, or an empty clip would be entered in m_Begun.
    if (!audioClip || !AudioManagerImpl::Instance().IsNew(audioClip)) return;
    AudioSource& source = *AudioManagerImpl::Instance().m_AudioSourceSoundEffect;
    source.clip = audioClip;
    source.PlayOneShot(audioClip);
}
void AudioManager::PlaySoundEffect(const std::string& id) {
    // Repeats are judged after loading, so the 0.05 s count from when the sound begins, not from
    // the request.
    Start([id]() -> Task<> { PlaySoundEffect(co_await GetAudioAsset(id)); });
}

static float VolumeOf(AudioGroup group) {
    AudioManagerImpl::Instance();  // the first use restores the stored ones
    return AudioMixer::Volume(group);
}
float AudioManager::MasterVolume() { return VolumeOf(AudioGroup::Master); }
float AudioManager::MusicVolume() { return VolumeOf(AudioGroup::Music); }
float AudioManager::SoundEffectVolume() { return VolumeOf(AudioGroup::SoundEffect); }
void AudioManager::SetMasterVolume(float volume, bool isSet) {
    // Going through Instance restores the stored volumes first; a value set directly on the mixer
    // would be overwritten when the manager is made later.
    AudioManagerImpl::Instance().Set(kMaster, volume, isSet);
}
void AudioManager::SetMusicVolume(float volume, bool isSet) {
    AudioManagerImpl::Instance().Set(kMusic, volume, isSet);
}
void AudioManager::SetSoundEffectVolume(float volume, bool isSet) {
    AudioManagerImpl::Instance().Set(kSoundEffect, volume, isSet);
}

}  // namespace Zavel
