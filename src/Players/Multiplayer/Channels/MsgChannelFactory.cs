using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Creates the channel for each kind of message.</summary>
public static class MsgChannelFactory
{
    /// <summary>Makes <see cref="MsgRouter"/> use this factory.</summary>
    public static void Register() => MsgRouter.CreateChannel = Create;

    /// <summary>Creates the channel that handles the given kind of message.</summary>
    /// <exception cref="UnsupportedValueException">There is no channel for this kind of message.</exception>
    public static MsgChannel Create(MsgCodeName code) => code switch
    {
        MsgCodeName.ObstStartSync1 => new ObstStartSync1Channel(),
        MsgCodeName.ObstStartSync2 => new ObstStartSync2Channel(),
        MsgCodeName.RoundSet => new RoundSetChannel(),
        MsgCodeName.PlayerStartSync => new PlayerStartSyncChannel(),
        MsgCodeName.SceneReady => new SceneReadyChannel(),
        MsgCodeName.PlayTermsSync => new PlayTermsSyncChannel(),
        MsgCodeName.BonusControllerSync => new BonusControllerSyncChannel(),
        MsgCodeName.ObstaclesSync => new ObstaclesSyncChannel(),
        MsgCodeName.OnPostTurnStep => new OnPostTurnStepChannel(),
        MsgCodeName.ArcherSwitch => new ArcherSwitchChannel(),
        MsgCodeName.ArcherOnShown => new ArcherOnShownChannel(),
        MsgCodeName.OnCamFinishMoving => new OnCamFinishMovingChannel(),
        MsgCodeName.OnRoundEnded => new OnRoundEndedChannel(),
        MsgCodeName.OnPlayerSuspend => new OnSuspendChannel(),
        MsgCodeName.OnTimerEnd => new OnTimerEndChannel(),
        MsgCodeName.ArcherBeginAim => new ArcherBeginAimChannel(),
        MsgCodeName.ArcherPullAim => new ArcherPullAimChannel(),
        MsgCodeName.ArcherShot => new ArcherShotChannel(),
        MsgCodeName.ArcherEndAim => new ArcherEndAimChannel(),
        MsgCodeName.OnArrowChanged => new OnArrowChangedChannel(),
        MsgCodeName.OnDmgDoneToArcher => new OnDmgDoneToArcherChannel(),
        MsgCodeName.OnPostEffectAdded => new OnPostEffectAddedChannel(),
        MsgCodeName.OnEffectTransf => new OnEffectTransfChannel(),
        MsgCodeName.OnRestorArcherHealth => new OnRestorArcherHealthChannel(),
        MsgCodeName.OnInteractWithArcher => new OnInteractWithArcherChannel(),
        MsgCodeName.ArrowOnHit => new ArrowOnHitChannel(),
        MsgCodeName.ArrowOnThrustIn => new ArrowOnThrustInChannel(),
        MsgCodeName.ArrowOnDestroyed => new ArrowOnDestroyedChannel(),
        MsgCodeName.ArrowOnTangent => new ArrowOnTangentChannel(),
        MsgCodeName.ArrowOnOutOfBounds => new ArrowOnOutOfBoundsChannel(),
        MsgCodeName.ArrowOnPenetrate => new ArrowOnPenetrateChannel(),
        MsgCodeName.OnDmgDoneToObstacle => new OnDmgDoneToObstacleChannel(),
        MsgCodeName.OnTouchObstacle => new OnTouchObstacleChannel(),
        MsgCodeName.LaunchBird => new LaunchBirdChannel(),
        MsgCodeName.ReleaseBird => new ReleaseBirdChannel(),
        MsgCodeName.OnDmgDoneToBird => new OnDmgDoneToBirdChannel(),
        MsgCodeName.ExplodeBird => new ExplodeBirdChannel(),
        MsgCodeName.DropBird => new DropBirdChannel(),
        MsgCodeName.OnDmgDoneToShield => new OnDmgDoneToShieldChannel(),
        MsgCodeName.ShotTimerStart => new ShotTimerStartChannel(),
        MsgCodeName.ShotTimerUpdate => new ShotTimerUpdateChannel(),
        MsgCodeName.ShotTimerEnd => new ShotTimerEndChannel(),
        MsgCodeName.Surrender => new SurrenderChannel(),
        MsgCodeName.Chat => new ChatChannel(),
        MsgCodeName.Ping => new PingChannel(),
        MsgCodeName.MessageToObstacle => new MessageToObstacleChannel(),
        MsgCodeName.DropHat => new DropHatChannel(),
        MsgCodeName.SpotRespawn => new SpotRespawnChannel(),
        MsgCodeName.Complaints => new ComplaintsChannel(),
        MsgCodeName.OnRemoveAllPostEffects => new OnRemoveAllPostEffectsChannel(),
        MsgCodeName.OnForceEndPostEffects => new OnForceEndPostEffectsChannel(),
        _ => throw new UnsupportedValueException(code),
    };
}
