using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What differs between the modes of a battle: the level, who stands where and who moves him, who begins, and where the player goes afterwards.</summary>
public abstract class FightBeh(IRoundController round) : IDebugLogger
{
    private Random? random;

    /// <summary>The level and the archers are there; the battle is about to be shown.</summary>
    public static event Action<FightBeh>? Prepared;

    /// <summary>By side.</summary>
    public List<ArcherController>[] Controllers { get; protected set; } = [[], []];

    /// <summary>By side, in the order of their controllers.</summary>
    public List<Archer>[] Archers { get; protected set; } = [[], []];

    public abstract bool UsesTurnTimer { get; }

    /// <summary>Something is at stake.</summary>
    public virtual bool IsVersusBattle => false;

    /// <summary>
    /// The round's own generator, for what both players' games have to draw alike. In an online battle the left player's seed starts it.
    /// </summary>
    public Random Random => random ??= new Random(RandomSeed);

    /// <summary>What <see cref="Random"/> began with. Whatever needs a row of numbers of its own, alike in both games, derives it from this.</summary>
    public int RandomSeed { get; private set; } = Rnd.Random(0, int.MaxValue);

    protected IRoundController Round => round;

    /// <summary>Sets up the level and the archers and opens the battle.</summary>
    public abstract void Run();

    /// <summary>The round is over: leads the player on.</summary>
    /// <param name="winner">Nobody if the round ended before anyone could win.</param>
    public abstract void Finish(Archer? winner);

    /// <summary>Only the left player's seed counts, on both machines.</summary>
    public void SetRandomSeed(Side side, int seed)
    {
        if (side != Side.Left) return;
        this.LogDebug($"SetRandomSeed {seed}");
        (RandomSeed, random) = (seed, new Random(seed));
        HitAnimationVariants.InitRolls();
    }

    /// <summary>A generator for one thing of the round: it draws the same in both players' games, whatever else is drawn there.</summary>
    /// <param name="id">Of the thing, among those of its kind.</param>
    public Random CreateRandom(uint id) => new(unchecked(RandomSeed * 486187739 + (int)(id * 2654435761)));

    /// <summary>From now on a bot moves him.</summary>
    public void ReplaceController(Archer archer, BotSetup bot)
    {
        var side = Controllers[(int)archer.Side];
        int i = side.FindIndex(controller => controller.Archer == archer);
        side[i].Destroy();
        side[i] = RoundController.I.AttachController(archer, ArcherControllerKind.AI, bot);
    }

    /// <summary>The battle goes on in another way, with the same archers.</summary>
    protected void HandOver(FightBeh next) => (next.Archers, next.Controllers, next.RandomSeed, next.random) = (Archers, Controllers, RandomSeed, random);

    protected void GetArchers() => Archers = [.. Controllers.Select(side => side.ConvertAll(controller => controller.Archer))];

    /// <summary>After the level and the archers are there.</summary>
    protected void PrepareRound(WindParams wind, float gravity, FightState state)
    {
        PlayTerms.I.Init(wind, gravity);
        Prepared.Raise(this);
        if (state == FightState.Fighting) RoundCamera.I.Behavior.SetFightState();
        else RoundCamera.I.Behavior.SetShooterState();
    }
}
