using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;

namespace Kelthorn.Tools.Online;

/// <summary>
/// Sends false messages to the opponent, in addition to those of a normal game. They don't affect the cheater's own game.
/// </summary>
/// <param name="cheat">Decides which messages are sent.</param>
/// <param name="random">Decides when messages are sent and what they contain.</param>
internal sealed class Cheater(Cheat cheat, Random random)
{
    /// <summary>Average number of frames from one false message to the next.</summary>
    private const int Rarity = 10;

    /// <summary>Time between the messages that <see cref="Cheat.Talk"/> sends, in milliseconds.</summary>
    private const int Pause = 500;

    private static readonly DamageKind[] kinds = Enum.GetValues<DamageKind>();

    /// <summary>When <see cref="Cheat.Talk"/> last sent its messages, in milliseconds since the machine was started.</summary>
    private long lastWord;

    /// <summary>Number of false messages sent so far.</summary>
    public int Count { get; private set; }

    /// <summary>Whether the cheater's game time must stop, so that their turn never ends.</summary>
    public bool StandsStill => cheat == Cheat.Talk && CanTell && HasTurn && !Own.HasHadTurn;

    /// <summary>Whether the cheater is in an online battle that has started and isn't over.</summary>
    private static bool CanTell => MultiplayerStuff.HasRemoteOpponent && RoundController.Exists && RoundController.I is { IsStarted: true, IsFinished: false };

    /// <summary>Whether it is the cheater's turn.</summary>
    private static bool HasTurn => RoundController.I.IsMaster && TurnController.I.CurrentLocation == Own.Location;

    private static Archer Own => RoundController.I.GetArcherByLocation(MultiplayerStuff.I.OwnLocation);

    private static Archer Other => RoundController.I.GetArcher(Own.OpponentSide, 0);

    /// <summary>Call this every frame. Sends a false message now and then, whenever the cheat is possible.</summary>
    public void Act()
    {
        if (!CanTell) return;

        if (cheat == Cheat.Talk)
        {
            if (StandsStill && Environment.TickCount64 - lastWord > Pause) Talk();
            return;
        }

        if (random.Next(Rarity) > 0) return;

        switch (cheat)
        {
            case Cheat.HitsWithoutShot when HasTurn && !Own.HasHadTurn:
            case Cheat.HitsInTheOthersTurn when !RoundController.I.IsMaster:
                Hit(random.Next(1, 30));
                break;
            case Cheat.TooManyHits when HasTurn && Own.HasHadTurn:
                Hit(random.Next(1, 8));
                break;
            case Cheat.TooStrongHits when HasTurn && Own.HasHadTurn:
                Hit(random.Next(30, 90));
                break;
            case Cheat.Healing:
                Tell(
                    MsgCodeName.OnRestorArcherHealth,
                    random.Next(2) == 0 ? new OnRestorArcherHealthData(Own.Location, random.Next(1, 15)) : new(Other.Location, -random.Next(1, 15)));
                break;
            case Cheat.Effects:
                Bewitch();
                break;
            case Cheat.Falls when HasTurn && BirdsController.Exists:
                Tell(MsgCodeName.DropBird, (uint)random.Next(1, (int)BirdsController.I.LastId + 2));
                var hit = new OnDmgDoneToArcherData(Other.Location, new(random.Next(1, 8)), new() { Source = DamageKind.Bird }, BodyPart.Head, 0);
                Tell(MsgCodeName.OnDmgDoneToArcher, hit);
                break;
            case Cheat.Victory:
                Tell(MsgCodeName.OnRoundEnded, Own.Side);
                break;
            case Cheat.Meddling when TurnController.I.CurrentLocation == Other.Location:
                Meddle();
                break;
            case Cheat.Skipping when HasTurn && !Own.HasHadTurn && !TurnController.I.IsAboutToStart:
                Count++;
                MsgRouter.Send(MsgCodeName.OnTimerEnd);
                break;
        }
    }

    /// <summary>Sends messages that make the game seem active, although the cheater isn't playing.</summary>
    private void Talk()
    {
        lastWord = Environment.TickCount64;
        Tell(MsgCodeName.ArcherPullAim, new ArcherPullAimData(Own.Location, 0.5f, [0.5f]));
        MsgRouter.Send(MsgCodeName.ShotTimerUpdate);
        MsgRouter.Send(MsgCodeName.Ping);
    }

    /// <summary>Reports a random hit on the opponent or their shield.</summary>
    private void Hit(float damage)
    {
        int part = random.Next(Other.Body.Stuff.PartReceivers.Count);
        var hit = new DamageData { Source = kinds[random.Next(kinds.Length)], HitPoint = new(Other.Body.Position.X, Other.Body.Position.Y) };
        if (random.Next(4) == 0) Tell(MsgCodeName.OnDmgDoneToShield, new OnDmgDoneToShieldData(Other.Side, new(damage), hit, 0, default, null));
        else Tell(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(Other.Location, new(damage), hit, BodyPart.Head, part));
    }

    /// <summary>Reports that a status effect was added, removed or passed on.</summary>
    private void Bewitch()
    {
        switch (random.Next(3))
        {
            case 0:
                var fire = new PostEffectStuff(2, KeepType.Givable, Single: false, EffectSourceType.Arrow_Fire, 2);
                Tell(MsgCodeName.OnPostEffectAdded, new OnPostEffectAddedData(Other.Location, fire, new Damage(2).ToBytes()));
                break;
            case 1:
                Tell(MsgCodeName.OnRemoveAllPostEffects, new OnRemoveAllPostEffectsData(Own.Location));
                break;
            default:
                Tell(MsgCodeName.OnEffectTransf, new OnPostEffectTransferedData(Own.Location, Other.Location, (uint)random.Next(1, 20)));
                break;
        }
    }

    /// <summary>Hits the opponent's shield without damage, and sets a bird near the opponent on fire.</summary>
    private void Meddle()
    {
        var position = Other.Body.Position;
        var knock = new DamageData { HitPoint = new(position.X, position.Y) };
        Tell(MsgCodeName.OnDmgDoneToShield, new OnDmgDoneToShieldData(Other.Side, default, knock, 0, default, null));
        if (!BirdsController.Exists || BirdsController.I.LastId == 0) return;

        var fire = new PostEffectStuff(1, KeepType.Givable, Single: false, EffectSourceType.Arrow_Fire, 20);
        var hit = new OnDmgDoneToObstacleData((uint)random.Next(1, (int)BirdsController.I.LastId + 1), default, knock, 0, fire, new Damage(20).ToBytes());
        Tell(MsgCodeName.OnDmgDoneToBird, new OnDmgDoneToBirdData(hit, new(position.X + random.Next(-8, 9), position.Y + random.Next(1, 19))));
    }

    private void Tell<T>(MsgCodeName code, T data) where T : notnull
    {
        Count++;
        MsgRouter.Send(code, data);
    }
}
