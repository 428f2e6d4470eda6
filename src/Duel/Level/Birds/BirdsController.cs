using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Morvek.Common;
using Morvek.Common.Pool;

namespace Kelthorn.Level;

/// <summary>
/// Lets birds cross the sky above a battle. Only the game that decides the turn sends them off and knocks them down; the other one is told. On the layout of
/// that name, which not every level has.
/// </summary>
public sealed class BirdsController : SingleScript<BirdsController>, IObstacleControllerPart, IObstacleTurnHandler
{
    /// <summary>They appear so far outside the place of play.</summary>
    public const float Margin = 1;

    private static readonly Pair<float, float> speeds = new(40, 70), delays = new(8, 20);

    private readonly SortedDictionary<uint, Bird> birds = [];
    private readonly IDCounter ids = new();
    private ObjectPool<Bird>[] pools = [];
    private Random? random;
    private float elapsed;
    private float? delay;
    private bool isActive;

    /// <summary>So many at a time.</summary>
    public int MaxBirdsValue { get; set; } = 2;

    public IReadOnlyList<FlyingArea> FlyingAreas { get; init; } = [new(BirdSide.Both, 8, 10, 1)];

    /// <summary>That was handed out.</summary>
    public uint LastId => ids.CurId;

    public IObstacleTurnHandler TurnHandler => this;

    private Random Random => random ??= RoundController.I.CreateRandom(uint.MaxValue);

    /// <summary>How many fly at a time where players of this range of strength meet.</summary>
    public static int CountFor(int strength) => strength == 0 ? 1 : 2;

    /// <summary>Where the birds are; nothing in a level without them.</summary>
    public static SerData[] GetPosData() => Exists ? [.. I.birds.Select(static bird => new SerData(bird.Key, bird.Value.GetPosData()))] : [];

    /// <param name="data">What <see cref="GetPosData"/> has given in the other player's game.</param>
    public static void SetPosData(IEnumerable<SerData>? data)
    {
        if (!Exists) return;
        foreach (var (id, bytes) in ObstaclesController.OncePerThing(data ?? []))
        {
            try { I.GetBird(id)?.SetPosData(bytes); }
            catch (BadRecordException error) { GameLogger.Log($"BirdsController:: {error.Message}", LogChannel.Debug); }
        }
    }

    public void Activate() => isActive = true;

    public void OnTurnPassed() { }

    /// <summary>Whether the other player's game can have sent it off. Here some may still be on their last way.</summary>
    public bool CanLaunch(LaunchBirdData bird) =>
        birds.Count < 2 * MaxBirdsValue && (int)bird.Side < 2 && bird.Speed >= speeds.First && bird.Speed <= speeds.Second
        && FlyingAreas.Any(area => bird.Pos.Y >= area.MinHeight && bird.Pos.Y <= area.MaxHeight)
        && bird.Pos.X >= LevelController.I.BoundsXMin - Margin && bird.Pos.X <= LevelController.I.BoundsXMax + Margin;

    /// <param name="side">Where it comes from.</param>
    /// <param name="speed">Thousandths of a unit in each step.</param>
    /// <param name="position">It also decides what kind of bird it is, so that both games show the same.</param>
    public Bird Launch(Side side, float speed, Vector2 position)
    {
        var bird = pools[(int)MathF.Floor(position.Y * 100) % pools.Length].Get();
        bird.Launch(side, speed, position);
        bird.Id = ids.GetNewId();
        birds[bird.Id] = bird;
        return bird;
    }

    /// <summary>One falls out of the sky.</summary>
    public Bird DropNewBird(Vector2 position)
    {
        var bird = Launch(Side.Right, 0, position);
        bird.Drop();
        return bird;
    }

    /// <summary>Nothing for one that is gone.</summary>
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
        if (!isActive || !RoundController.I.LetsThingsHappen || birds.Count >= MaxBirdsValue) return;
        delay ??= Draw(delays.First, delays.Second);
        elapsed += Time.FixedDelta;
        if (elapsed < delay) return;
        (elapsed, delay) = (0, null);
        LaunchRandom();
    }

    private void LaunchRandom()
    {
        var area = PickArea();
        var side = area.Direction switch { BirdSide.Left => Side.Left, BirdSide.Right => Side.Right, _ => (Side)Random.Next(2) };
        float x = side == Side.Left ? LevelController.I.BoundsXMin - Margin : LevelController.I.BoundsXMax + Margin;
        float speed = Draw(speeds.First, speeds.Second), y = Draw(area.MinHeight, area.MaxHeight);
        Launch(side, speed, new(x, y));
        MsgRouter.Send(MsgCodeName.LaunchBird, new LaunchBirdData(side, speed, new(x, y)));
    }

    private FlyingArea PickArea()
    {
        int drawn = Random.Next(FlyingAreas.Sum(static area => area.AppearanceRate));
        return FlyingAreas.First(area => (drawn -= area.AppearanceRate) < 0);
    }

    private float Draw(float min, float max) => float.Lerp(min, max, Random.NextSingle());
}
