using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Multiplayer;
using Morvek.Common;
using PolyType;

namespace Kelthorn.Serialization;

/// <summary>
/// What can arrive from another player, one line for each kind that is sent by itself. A payload has to be complete and its numbers possible, or it is
/// refused; whoever uses it still checks indexes and ranges. A member that older games don't send needs a default value. No dictionaries and no flags.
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
