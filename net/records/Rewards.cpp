/*
 * Lists the three element records that reward answers are built from.
 */
#include "net/records/Rewards.h"

WIRE_RECORDS(ZVItemList, ZVSequenceList, ZVEquipList)
