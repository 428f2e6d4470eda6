using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Progression;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Checks whether data from the opponent's client is possible in the current battle. Message channels call these methods before they change
/// anything.
/// </summary>
internal static class RemoteOpponent
{
    /// <summary>How far outside the level a reported position can be, in world units.</summary>
    private const float Margin = 20;

    /// <summary>Maximum accepted force of a hit. The strongest explosion only reaches two thirds of it.</summary>
    private const float MaxForce = 1600;

    /// <summary>How far a frozen archer's trembling can push the aim and pull beyond their normal range of 0 to 1.</summary>
    private const float MaxTremor = 0.2f;

    /// <summary>Maximum accepted arrow speed, in the same unit as <see cref="ArrowController.GetSpeed"/>.</summary>
    private const float MaxArrowSpeed = 200;

    /// <summary>Side and index of the opponent's archer.</summary>
    public static Location ArcherLocation => new(MultiplayerStuff.I.OwnLocation.Side.Opposite(), 0);

    /// <summary>Whether the opponent's client is authoritative. This client then only displays the turn.</summary>
    public static bool IsAuthoritative => HasRoundStarted && !RoundController.I.IsMaster;

    /// <summary>Whether the opponent's client sets up the level and the round hasn't started yet.</summary>
    public static bool SetsUpLevel => MultiplayerStuff.HasRemoteOpponent && ArcherLocation.Side == Side.Left && !HasRoundStarted;

    private static bool HasRoundStarted => MultiplayerStuff.HasRemoteOpponent && RoundController.Exists && RoundController.I.IsStarted;

    /// <summary>Whether the given archer belongs to the opponent and is taking its turn.</summary>
    public static bool Controls(Location archer) => archer == ArcherLocation && archer == TurnController.I.CurrentLocation;

    /// <summary>Whether a value is within the range that an archer's aim or pull can reach.</summary>
    public static bool IsValidAim(float value) => value is >= -MaxTremor and <= 1 + MaxTremor;

    /// <summary>Whether rotation angles are within the valid range of -360 to 360 degrees.</summary>
    public static bool IsValidRotation(Vector3 angles) => MathF.Abs(angles.X) <= 360 && MathF.Abs(angles.Y) <= 360 && MathF.Abs(angles.Z) <= 360;

    public static bool IsInLevel(Vector2 position) => LevelController.I.Bounds.ExpandedBy(Margin).Contains(position);

    /// <summary>
    /// Whether an amount of damage is possible. Nothing does more damage than the strongest arrow from the strongest bow.
    /// </summary>
    public static bool IsValidDamage(float damage) => damage >= 0 && damage <= MathF.Ceiling(MaxBowDamage + MaxArrowDamage);

    public static bool CanDeal(Damage damage, DamageData hit) => IsValidDamage(damage.Base) && IsInLevel(hit.HitPoint) && hit.ForceVector.Length() <= MaxForce;

    public static bool CanHit(HitInfo hit) =>
        IsInLevel(hit.Point) && IsDirection(hit.Normal) && IsDirection(hit.Dir) && hit.Speed is >= 0 and <= MaxArrowSpeed && hit.Layer is >= 0 and < 32;

    /// <summary>
    /// Whether a bird with the given ID has ever been spawned on this client. The bird may be gone already, because it can leave the level
    /// slightly earlier here than on the opponent's client.
    /// </summary>
    public static bool IsKnownBird(uint id) => BirdsController.Exists && id > 0 && id <= BirdsController.I.LastId;

    /// <summary>
    /// Whether an arrow ID belongs to a part of an arrow that has already split on the opponent's client, but not on this one. Messages
    /// about such a part have to wait. Otherwise, they would be applied to the whole arrow, and the other parts would never appear.
    /// </summary>
    public static bool AwaitsSplit(uint arrowId) =>
        arrowId > MissileCounter.I.LastId && ShotTimerController.I.IsRunning && MissileCounter.I.GetArrows().Any(static one => one.Arrowhead.WillSplit);

    /// <summary>Whether there is an archer with the given side and index.</summary>
    public static bool ArcherExists(Location location) => (int)location.Side < 2 && location.Num < RoundController.I.GetArcherCount(location.Side);

    /// <summary>
    /// Whether the opponent can remove status effects from an archer. It must be their own archer, and they must have shot a dispel arrow
    /// in this turn.
    /// </summary>
    public static bool CanDispel(Location archer) =>
        ArcherExists(archer)
        && archer == ArcherLocation
        && OpponentTurnBudget.I.ShotArrowType == ArrowheadType.Dispel;

    /// <summary>
    /// Whether the given side can have won. A side whose archer is dead or has skipped too many turns can only win if the other side has
    /// lost, too.
    /// </summary>
    public static bool CanHaveWon(Side side) => !HasLost(side) || HasLost(side.Opposite());

    private static bool HasLost(Side side) => RoundController.I.GetArcher(side, 0) is { IsDead: true } or { SkippedTurns: >= TurnTimer.MaxSkippedTurns };

    private static float MaxBowDamage => ConfigProvider.GetBowParams(new Upgrade(UpgradeItemType.Bow).MaxLevel).Damage;

    private static float MaxArrowDamage => ConfigProvider.GetCloudArrowConfig().ArrowTypes.SelectMany(static type => type.ArrowLevels)
        .Max(static level => level.ArrowheadParams is { } numbers ? numbers.ArrowDamage + ((numbers.Other as Arc)?.DamageInc ?? 0) : 0);

    private static bool IsDirection(Vector2 direction) => direction.Length() < 1.01f;
}
