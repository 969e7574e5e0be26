// Who has attacked the player in the arena, and how that went.
#pragma once

#include "account/profile/Slot_HeadIcon.h"
#include "modes/arena/ArenaData.h"
#include "shell/MessagePops.h"

// One attack in the history: InitializeSlot takes a single ArenaHistoryDataModel, and the two
// sprites and colours that don't fit the outcome simply stay unused.
class Slot_FIghtHistory : public Component {
    PANEL(Slot_FIghtHistory, Component, field(_spriteWin), field(_spriteLose), field(_spriteDraw),
          field(_colorPointAdd), field(_colorPointLess), field(_userAvatarSlot), field(_enemyAvatarSlot),
          field(_imagePlayerResult), field(_imageEnemyResult), field(_textEnemyName), field(_textArenaPoint))

public:
    void InitializeSlot(const ArenaHistoryDataModel& data);

private:
    std::shared_ptr<Sprite> _spriteWin, _spriteLose, _spriteDraw;
    Color _colorPointAdd, _colorPointLess;
    Ref<Slot_HeadIcon> _userAvatarSlot, _enemyAvatarSlot;
    Ref<UIImage> _imagePlayerResult, _imageEnemyResult;
    Ref<UIText> _textEnemyName, _textArenaPoint;
};

class FightHistoryUIPop : public MessagePopBase {
    PANEL(FightHistoryUIPop, MessagePopBase, field(_slotFIghtHistory), field(_quiet), action(Close))

protected:
    void OnStart() override;

private:
    // OnStart returns void and can't await a Task, so if this is started from there, the slots may
    // be filled only after OnStart has returned.
    Task<> SetSlotFIghtHistory();

    // Named in PANEL's field list above as well, so a rename has to be made in both places.
    std::vector<Ref<Slot_FIghtHistory>> _slotFIghtHistory;
    Ref<UIText> _quiet;  // nobody has attacked
};
