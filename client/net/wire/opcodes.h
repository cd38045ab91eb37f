#pragma once
#include "base/enum_names.h"

// The first byte of a message: 1 to 7 from the client, from 101 on from the server. Messages from 200 on are packed.
// Once unpacked, their body equals that of the plain kind with the same name.
ENUM(Opcodes, CtosLogin = 1, CtosCreateRole = 2, CtosDeleteRole = 3, CtosChooseRole = 4, CtosReady = 6, CtosCustom = 7,

    StocLoginSuccess = 101, StocPropertyTable = 102, StocRecordTable = 103, StocEnterScene = 104,
    StocAddSceneObject = 106, StocRemoveSceneObject = 107, StocSceneProperty = 108, StocObjectProperty = 109,
    StocCreateView = 110, StocDeleteView = 111, StocViewProperty = 112, StocViewAdd = 113, StocViewRemove = 114,
    StocViewChange = 115, StocRecordAddRow = 116, StocRecordRemoveRow = 117, StocRecordSetValue = 118,
    StocRecordClear = 119, StocCustom = 124, StocRelocate = 125, StocMove = 126, StocMultiMove = 127,
    StocMultiObjectProp = 130, StocAddMultiSceneObject = 131, StocRemoveMultiSceneObject = 132, StocErrorCode = 136,
    StocIdle = 138, StocQueue = 139, StocRoleTransfered = 145, StocLoginString = 146,

    StocCpAddObject = 201, StocCpRecordAddRow = 202, StocCpViewAdd = 203, StocCpCustom = 204, StocCpStocMultiMove = 205,
    StocCpStocMultiProp = 206, StocCpAddMultiObject = 207);
using enum Opcodes;

constexpr bool IsPacked(int id) { return id >= 200; }
