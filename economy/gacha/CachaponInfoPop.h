// How likely a recruitment pool gives each rarity and each monster. ["poolID", pool]
#pragma once

#include "economy/gacha/CachaponSystem.h"
#include "shell/MessagePops.h"

class Slot_RateInfo : public Component {
    PANEL(Slot_RateInfo, Component, field(MonsterIcon), field(Name), field(Rate), field(Crown))

public:
    void SetRateInfo(const ZVCachaponChanceList& chance);

private:
    Ref<UIImage> MonsterIcon;
    Ref<UIText> Name, Rate;
    Ref<SceneObject> Crown;  // it comes more often than the others
};

class CachaponInfoPop : public MessagePopBase {
    PANEL(CachaponInfoPop, MessagePopBase, field(m_title), field(m_info), field(m_RateUR), field(m_RateR),
          field(m_RateN), field(URGroup), field(RGroup), field(NGroup), field(URInfos), field(RInfos),
          field(NInfos), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

private:
    Ref<SceneObject> m_title, m_info;  // what is special about pools that feature someone
    Ref<UIText> m_RateUR, m_RateR, m_RateN;
    Ref<SceneObject> URGroup, RGroup, NGroup;
    std::vector<Ref<Slot_RateInfo>> URInfos, RInfos, NInfos;
};
