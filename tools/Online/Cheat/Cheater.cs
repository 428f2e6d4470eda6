using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;

namespace Kelthorn.Tools.Online;

/// <summary>
/// Sends forged messages to the opponent's client, in addition to the normal ones. They don't affect the cheater's own client.
/// </summary>
/// <param name="cheat">Determines which messages are forged.</param>
/// <param name="random">Random number generator for the timing and contents of the messages.</param>
internal sealed class Cheater(Cheat cheat, Random random)
{
    /// <summary>Average number of frames between two forged messages.</summary>
    private const int FramesPerMessage = 10;

    /// <summary>Interval at which <see cref="Cheat.Talk"/> sends messages, in milliseconds.</summary>
    private const int TalkInterval = 500;

    private static readonly DamageKind[] kinds = Enum.GetValues<DamageKind>();

    /// <summary>When <see cref="Cheat.Talk"/> most recently sent its messages, in milliseconds since the machine started.</summary>
    private long lastTalkTime;

    /// <summary>Number of forged messages sent so far.</summary>
    public int MessageCount { get; private set; }

    /// <summary>Whether the cheater's game time should be frozen, which prevents their turn from ending.</summary>
    public bool StopsTime => cheat == Cheat.Talk && CanSend && HasTurn && !OwnArcher.HasHadTurn;

    /// <summary>Whether the cheater is in an online battle that has started and isn't over.</summary>
    private static bool CanSend => MultiplayerStuff.HasRemoteOpponent && RoundController.Exists && RoundController.I is { IsStarted: true, IsFinished: false };

    /// <summary>Whether it is the cheater's turn.</summary>
    private static bool HasTurn => RoundController.I.IsMaster && TurnController.I.CurrentLocation == OwnArcher.Location;

    private static Archer OwnArcher => RoundController.I.GetArcherByLocation(MultiplayerStuff.I.OwnLocation);

    private static Archer OpponentArcher => RoundController.I.GetArcher(OwnArcher.OpponentSide, 0);

    /// <summary>Sends a forged message from time to time while the cheat is possible. Call this every frame.</summary>
    public void Update()
    {
        if (!CanSend) return;

        if (cheat == Cheat.Talk)
        {
            if (StopsTime && Environment.TickCount64 - lastTalkTime > TalkInterval) Talk();
            return;
        }

        if (random.Next(FramesPerMessage) > 0) return;

        switch (cheat)
        {
            case Cheat.HitsWithoutShot when HasTurn && !OwnArcher.HasHadTurn:
            case Cheat.HitsInTheOthersTurn when !RoundController.I.IsMaster:
                ReportHit(random.Next(1, 30));
                break;
            case Cheat.TooManyHits when HasTurn && OwnArcher.HasHadTurn:
                ReportHit(random.Next(1, 8));
                break;
            case Cheat.TooStrongHits when HasTurn && OwnArcher.HasHadTurn:
                ReportHit(random.Next(30, 90));
                break;
            case Cheat.Healing:
                Send(
                    MsgCodeName.OnRestorArcherHealth,
                    random.Next(2) == 0
                        ? new OnRestorArcherHealthData(OwnArcher.Location, random.Next(1, 15))
                        : new(OpponentArcher.Location, -random.Next(1, 15)));
                break;
            case Cheat.Effects:
                ReportEffect();
                break;
            case Cheat.Falls when HasTurn && BirdsController.Exists:
                Send(MsgCodeName.DropBird, (uint)random.Next(1, (int)BirdsController.I.LastId + 2));
                var hit = new OnDmgDoneToArcherData(OpponentArcher.Location, new(random.Next(1, 8)), new() { Source = DamageKind.Bird }, BodyPart.Head, 0);
                Send(MsgCodeName.OnDmgDoneToArcher, hit);
                break;
            case Cheat.Victory:
                Send(MsgCodeName.OnRoundEnded, OwnArcher.Side);
                break;
            case Cheat.Meddling when TurnController.I.CurrentLocation == OpponentArcher.Location:
                DisturbTurn();
                break;
            case Cheat.Skipping when HasTurn && !OwnArcher.HasHadTurn && !TurnController.I.IsAboutToStart:
                MessageCount++;
                MsgRouter.Send(MsgCodeName.OnTimerEnd);
                break;
        }
    }

    /// <summary>Sends messages that make the client seem active, although the cheater isn't playing.</summary>
    private void Talk()
    {
        lastTalkTime = Environment.TickCount64;
        Send(MsgCodeName.ArcherPullAim, new ArcherPullAimData(OwnArcher.Location, 0.5f, [0.5f]));
        MsgRouter.Send(MsgCodeName.ShotTimerUpdate);
        MsgRouter.Send(MsgCodeName.Ping);
    }

    /// <summary>Reports a random hit on the opponent or their shield.</summary>
    private void ReportHit(float damage)
    {
        int part = random.Next(OpponentArcher.Body.Stuff.PartReceivers.Count);
        var hit = new DamageData { Source = kinds[random.Next(kinds.Length)], HitPoint = new(OpponentArcher.Body.Position.X, OpponentArcher.Body.Position.Y) };
        if (random.Next(4) == 0)
            Send(MsgCodeName.OnDmgDoneToShield, new OnDmgDoneToShieldData(OpponentArcher.Side, new(damage), hit, 0, default, null));
        else Send(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(OpponentArcher.Location, new(damage), hit, BodyPart.Head, part));
    }

    /// <summary>Reports that a status effect was added, removed or passed on.</summary>
    private void ReportEffect()
    {
        switch (random.Next(3))
        {
            case 0:
                var fire = new PostEffectStuff(2, KeepType.Givable, Single: false, EffectSourceType.Arrow_Fire, 2);
                Send(MsgCodeName.OnPostEffectAdded, new OnPostEffectAddedData(OpponentArcher.Location, fire, new Damage(2).ToBytes()));
                break;
            case 1:
                Send(MsgCodeName.OnRemoveAllPostEffects, new OnRemoveAllPostEffectsData(OwnArcher.Location));
                break;
            default:
                Send(MsgCodeName.OnEffectTransf, new OnPostEffectTransferedData(OwnArcher.Location, OpponentArcher.Location, (uint)random.Next(1, 20)));
                break;
        }
    }

    /// <summary>Reports a hit without damage on the opponent's shield, and sets a bird near the opponent on fire.</summary>
    private void DisturbTurn()
    {
        var position = OpponentArcher.Body.Position;
        var knock = new DamageData { HitPoint = new(position.X, position.Y) };
        Send(MsgCodeName.OnDmgDoneToShield, new OnDmgDoneToShieldData(OpponentArcher.Side, default, knock, 0, default, null));
        if (!BirdsController.Exists || BirdsController.I.LastId == 0) return;

        var fire = new PostEffectStuff(1, KeepType.Givable, Single: false, EffectSourceType.Arrow_Fire, 20);
        var hit = new OnDmgDoneToObstacleData((uint)random.Next(1, (int)BirdsController.I.LastId + 1), default, knock, 0, fire, new Damage(20).ToBytes());
        Send(MsgCodeName.OnDmgDoneToBird, new OnDmgDoneToBirdData(hit, new(position.X + random.Next(-8, 9), position.Y + random.Next(1, 19))));
    }

    private void Send<T>(MsgCodeName code, T data) where T : notnull
    {
        MessageCount++;
        MsgRouter.Send(code, data);
    }
}
