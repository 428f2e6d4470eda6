using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Multiplayer;
using Morvek.Common;
using PolyType;

namespace Kelthorn.Serialization;

/// <summary>
/// All types that can be sent to another player as the payload of a message. Rules for these types:
/// <list type="bullet">
/// <item>Incomplete records, undefined enumeration values, NaN and infinity are rejected. Code that uses a payload still has to check
/// indexes and ranges.</item>
/// <item>A new member needs a default value if older versions of the game don't send it.</item>
/// <item>Don't use dictionaries or combined flags.</item>
/// </list>
/// </summary>
[GenerateShapeFor<bool>]
[GenerateShapeFor<int>]
[GenerateShapeFor<uint>]
[GenerateShapeFor<float>]
[GenerateShapeFor<float[]>]
[GenerateShapeFor<string>]
[GenerateShapeFor<Side>]
[GenerateShapeFor<Location>]
[GenerateShapeFor<Pos2D>]
[GenerateShapeFor<SerData[]>]
[GenerateShapeFor<ArcherBeginAimData>]
[GenerateShapeFor<ArcherShotData>]
[GenerateShapeFor<OnArrowChangedData>]
[GenerateShapeFor<OnDmgDoneToArcherData>]
[GenerateShapeFor<OnRestorArcherHealthData>]
[GenerateShapeFor<OnInteractWithArcherData>]
[GenerateShapeFor<OnPostEffectAddedData>]
[GenerateShapeFor<OnPostEffectTransferedData>]
[GenerateShapeFor<OnRemoveAllPostEffectsData>]
[GenerateShapeFor<OnForceEndPostEffectsData>]
[GenerateShapeFor<ArrowOnHitData>]
[GenerateShapeFor<ArrowOnThrustInData>]
[GenerateShapeFor<ArrowOnPenetrateData>]
[GenerateShapeFor<OnDmgDoneToObstacleData>]
[GenerateShapeFor<OnTouchObstacleData>]
[GenerateShapeFor<MsgToObstData>]
[GenerateShapeFor<RealTimeTransporterData>]
[GenerateShapeFor<DiffusionStartData>]
[GenerateShapeFor<DiffusionTurnData>]
[GenerateShapeFor<FireballData>]
[GenerateShapeFor<LaunchBirdData>]
[GenerateShapeFor<OnDmgDoneToBirdData>]
[GenerateShapeFor<OnDmgDoneToShieldData>]
[GenerateShapeFor<PlayerStartSyncData>]
[GenerateShapeFor<NetRoundData>]
[GenerateShapeFor<PlayTermsSyncData>]
[GenerateShapeFor<BonusControllerSync>]
[GenerateShapeFor<ChatMessage>]
[GenerateShapeFor<Damage>]
[GenerateShapeFor<ElectroContainer>]
[GenerateShapeFor<FreezeContainer>]
internal sealed partial class Payloads;
