using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Progression;

namespace Kelthorn.Multiplayer;

/// <summary>What the other player may tell at this moment. Channels ask here before they change anything.</summary>
internal static class RemoteOpponent
{
    /// <summary>What is told of lies within the place of play, or not so many units beyond.</summary>
    private const float Margin = 20;

    /// <summary>Explosions push hardest, with two thirds of it.</summary>
    private const float HardestPush = 1600;

    /// <summary>A frozen hand trembles beyond the usual 0 to 1.</summary>
    private const float Tremble = 0.2f;

    /// <summary>Arrows don't fly faster, in the measure of a bow's force.</summary>
    private const float FastestArrow = 200;

    public static Location Place => new(MultiplayerStuff.I.OwnLocation.Side.Opposite(), 0);

    /// <summary>His game decides this turn, and this one shows it.</summary>
    public static bool Decides => HasRound && !RoundController.I.IsMaster;

    /// <summary>The level is being set up, and it is his word that counts.</summary>
    public static bool SetsUp => MultiplayerStuff.HasRemoteOpponent && Place.Side == Side.Left && !HasRound;

    private static bool HasRound => MultiplayerStuff.HasRemoteOpponent && RoundController.Exists && RoundController.I.IsStarted;

    /// <summary>It is his own archer, and his turn.</summary>
    public static bool Moves(Location archer) => archer == Place && archer == TurnController.I.CurrentLocation;

    /// <summary>For aim and pull.</summary>
    public static bool IsAim(float value) => value is >= -Tremble and <= 1 + Tremble;

    /// <summary>For angles in degrees.</summary>
    public static bool IsTurn(Vector3 angles) => MathF.Abs(angles.X) <= 360 && MathF.Abs(angles.Y) <= 360 && MathF.Abs(angles.Z) <= 360;

    public static bool IsInLevel(Vector2 place) => LevelController.I.Bounds.Grown(Margin).Contains(place);

    /// <summary>No arrow does more, from whatever bow, and nothing else does as much.</summary>
    public static bool CanHurt(float damage) => damage >= 0 && damage <= MathF.Ceiling(StrongestBow + StrongestArrow);

    public static bool CanDeal(Damage damage, DamageData hit) => CanHurt(damage.Base) && IsInLevel(hit.HitPoint) && hit.ForceVector.Length() <= HardestPush;

    public static bool CanHit(HitInfo hit) =>
        IsInLevel(hit.Point) && IsDirection(hit.Normal) && IsDirection(hit.Dir) && hit.Speed is >= 0 and <= FastestArrow && hit.Layer is >= 0 and < 32;

    /// <summary>It is here, or has been: at the edge of the level a bird leaves one game a little sooner than the other.</summary>
    public static bool HasMetBird(uint id) => BirdsController.Exists && id > 0 && id <= BirdsController.I.LastId;

    /// <summary>
    /// There an arrow has split already whose part this is, and here it will in a step or two. Until then nothing is told of the part, or it would befall the whole
    /// arrow, and the other parts would never come.
    /// </summary>
    public static bool IsAhead(uint arrow) =>
        arrow > MissileCounter.I.LastId && ShotTimerController.I.IsRunning && MissileCounter.I.GetArrows().Any(static one => one.Arrowhead.WillSplit);

    /// <summary>Somebody stands there.</summary>
    public static bool Knows(Location archer) => (int)archer.Side < 2 && archer.Num < RoundController.I.GetArcherCount(archer.Side);

    /// <summary>His mirror arrow takes from him what lasts on him.</summary>
    public static bool CanDispel(Location archer) => Knows(archer) && archer == Place && OpponentTurnBudget.I.Shot == ArrowheadType.Dispel;

    /// <summary>Nobody who is dead or has let his turns pass, unless the other one is no better.</summary>
    public static bool CanHaveWon(Side side) => !HasLost(side) || HasLost(side.Opposite());

    private static bool HasLost(Side side) => RoundController.I.GetArcher(side, 0) is { IsDead: true } or { SkippedTurns: >= TurnTimer.MaxSkippedTurns };

    private static float StrongestBow => ConfigProvider.GetBowParams(new Upgrade(UpgradeItemType.Bow).MaxLevel).Damage;

    private static float StrongestArrow => ConfigProvider.GetCloudArrowConfig().ArrowTypes.SelectMany(static type => type.ArrowLevels)
        .Max(static level => level.ArrowheadParams is { } numbers ? numbers.ArrowDamage + ((numbers.Other as Arc)?.DamageInc ?? 0) : 0);

    private static bool IsDirection(Vector2 way) => way.Length() < 1.01f;
}
