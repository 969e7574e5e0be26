// The sounds of a draw's scene: they swell while the player holds, and follow its stages.
#pragma once

#include "economy/gacha/GachaV2_Script.h"
#include "framework/audio/ZVAudioSource.h"

class GachaSound_Script : public Component {
    COMPONENT(GachaSound_Script, Component, field(GachaScript), field(VolumeValue), field(S4TimeSet),
              field(EnvironmentalSound), field(S0_PressSE), field(S1_FlashoverSE), field(S2_BrustSE),
              field(S4_MagicCircleSE))

protected:
    void OnUpdate() override;

private:
    using Sound = Ref<Zavel::ZVAudioSource>;
    // It is silent, and hidden, at 0.
    void Fade(const Sound& sound, float by) const;

    Ref<GachaV2_Script> GachaScript;
    float VolumeValue = 1;   // change a second
    float S4TimeSet = 0.2f;  // the circle sounds so many seconds into its stage
    Sound EnvironmentalSound, S1_FlashoverSE, S2_BrustSE;
    std::vector<Sound> S0_PressSE;        // one after the other while the player holds
    std::vector<Sound> S4_MagicCircleSE;  // by the best rank
    float _presstime = 0;
};
