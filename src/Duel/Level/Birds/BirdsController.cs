using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Morvek.Common;
using Morvek.Common.Pool;

namespace Kelthorn.Level;

/// <summary>
/// Launches birds that cross the sky during a battle. Only the authoritative client launches them or brings them down, and then notifies
/// the opponent's client. There is no instance in levels without birds.
/// </summary>
public sealed class BirdsController : SingleScript<BirdsController>, IObstacleControllerPart, IObstacleTurnHandler
{
    /// <summary>How far outside the play area birds appear, in world units.</summary>
    public const float Margin = 1;

    /// <summary>Range of the flight speed, in thousandths of a world unit per fixed step.</summary>
    private static readonly Pair<float, float> speeds = new(40, 70);

    /// <summary>Range of the random delay between two launches, in seconds.</summary>
    private static readonly Pair<float, float> delays = new(8, 20);

    private readonly SortedDictionary<uint, Bird> birds = [];
    private readonly IDCounter ids = new();
    private ObjectPool<Bird>[] pools = [];
    private Random? random;

    /// <summary>Time since the most recent launch, in seconds. Paused while the maximum number of birds is in the air.</summary>
    private float elapsed;

    /// <summary>Delay before the next bird is launched, in seconds. Null until it has been chosen.</summary>
    private float? delay;

    private bool isActive;

    /// <summary>Maximum number of birds in the air at the same time.</summary>
    public int MaxBirdsValue { get; set; } = 2;

    public IReadOnlyList<FlyingArea> FlyingAreas { get; init; } = [new(BirdSide.Both, 8, 10, 1)];

    /// <summary>The most recently assigned bird ID.</summary>
    public uint LastId => ids.CurId;

    public IObstacleTurnHandler TurnHandler => this;

    private Random Random => random ??= RoundController.I.CreateRandom(uint.MaxValue);

    /// <summary>Returns the maximum number of birds in the air at the same time, based on the players' strength.</summary>
    /// <param name="strengthRange">Index of the players' strength range.</param>
    public static int GetMaxBirds(int strengthRange) => strengthRange == 0 ? 1 : 2;

    /// <summary>Returns the serialised position of each bird, by bird ID. Empty if the level has no birds.</summary>
    public static SerData[] GetPosData() => Exists ? [.. I.birds.Select(static bird => new SerData(bird.Key, bird.Value.GetPosData()))] : [];

    /// <summary>Moves the birds to the positions received from the opponent's client.</summary>
    /// <param name="data">Result of <see cref="GetPosData"/> on the opponent's client.</param>
    public static void SetPosData(IEnumerable<SerData>? data)
    {
        if (!Exists) return;
        foreach (var (id, bytes) in ObstaclesController.DistinctById(data ?? []))
        {
            try { I.GetBird(id)?.SetPosData(bytes); }
            catch (BadRecordException error) { GameLogger.Log($"BirdsController:: {error.Message}", LogChannel.Debug); }
        }
    }

    public void Activate() => isActive = true;

    public void OnTurnPassed() { }

    /// <summary>
    /// Returns whether a launch reported by the opponent's client is plausible. Allows twice the usual number of birds, because birds may
    /// leave the level slightly later on this client.
    /// </summary>
    public bool CanLaunch(LaunchBirdData bird) =>
        birds.Count < 2 * MaxBirdsValue && (int)bird.Side < 2 && bird.Speed >= speeds.First && bird.Speed <= speeds.Second
        && FlyingAreas.Any(area => bird.Pos.Y >= area.MinHeight && bird.Pos.Y <= area.MaxHeight)
        && bird.Pos.X >= LevelController.I.BoundsXMin - Margin && bird.Pos.X <= LevelController.I.BoundsXMax + Margin;

    /// <summary>Launches a bird that flies across the level.</summary>
    /// <param name="side">Side from which the bird comes.</param>
    /// <param name="speed">Speed in thousandths of a world unit per fixed step.</param>
    /// <param name="position">Start position. Its height also determines the kind of bird, so both clients create the same kind.</param>
    public Bird Launch(Side side, float speed, Vector2 position)
    {
        var bird = pools[(int)MathF.Floor(position.Y * 100) % pools.Length].Get();
        bird.Launch(side, speed, position);
        bird.Id = ids.GetNewId();
        birds[bird.Id] = bird;
        return bird;
    }

    /// <summary>Launches a bird that starts to fall immediately.</summary>
    public Bird DropNewBird(Vector2 position)
    {
        var bird = Launch(Side.Right, 0, position);
        bird.Drop();
        return bird;
    }

    /// <summary>Returns the bird with the given ID, or null if it is gone.</summary>
    public Bird? GetBird(uint id) => birds.GetValueOrDefault(id);

    public void ReturnBird(Bird bird)
    {
        if (birds.Remove(bird.Id)) pools[(int)bird.Kind].Release(bird);
    }

    protected override void Construct() =>
        pools = [.. Enum.GetValues<BirdKind>().Select(kind => new ObjectPool<Bird>(() => Bird.Create(kind, Transform)))];

    protected override void Dispose() { }

    protected override void OnFixedStep()
    {
        if (!isActive || !RoundController.I.AllowsGameEvents || birds.Count >= MaxBirdsValue) return;
        delay ??= GetRandom(delays.First, delays.Second);

        elapsed += Time.FixedDelta;
        if (elapsed < delay) return;
        elapsed = 0;
        delay = null;
        LaunchRandom();
    }

    private void LaunchRandom()
    {
        var area = PickArea();
        var side = area.Direction switch
        {
            BirdSide.Left => Side.Left,
            BirdSide.Right => Side.Right,
            _ => (Side)Random.Next(2),
        };
        float x = side == Side.Left ? LevelController.I.BoundsXMin - Margin : LevelController.I.BoundsXMax + Margin;
        float speed = GetRandom(speeds.First, speeds.Second);
        float y = GetRandom(area.MinHeight, area.MaxHeight);
        Launch(side, speed, new(x, y));
        MsgRouter.Send(MsgCodeName.LaunchBird, new LaunchBirdData(side, speed, new(x, y)));
    }

    private FlyingArea PickArea()
    {
        int drawn = Random.Next(FlyingAreas.Sum(static area => area.AppearanceRate));
        return FlyingAreas.First(area => (drawn -= area.AppearanceRate) < 0);
    }

    private float GetRandom(float min, float max) => float.Lerp(min, max, Random.NextSingle());
}
