using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Base class for battle modes. A mode provides the level, the archers and their controllers. It also decides who shoots first and which
/// scene follows the battle.
/// </summary>
public abstract class FightBeh(IRoundController round) : IDebugLogger
{
    private Random? random;

    /// <summary>Raised when the level and the archers are ready, just before the battle is shown.</summary>
    public static event Action<FightBeh>? Prepared;

    /// <summary>Controllers of the archers on each side, indexed by <see cref="Side"/>.</summary>
    public List<ArcherController>[] Controllers { get; protected set; } = [[], []];

    /// <summary>Archers on each side, indexed by <see cref="Side"/>, in the same order as their <see cref="Controllers"/>.</summary>
    public List<Archer>[] Archers { get; protected set; } = [[], []];

    public abstract bool UsesTurnTimer { get; }

    /// <summary>Whether the player's coins and rating are at stake.</summary>
    public virtual bool IsVersusBattle => false;

    /// <summary>
    /// Random number generator for everything that must be identical on both clients. In an online battle, the left player's client
    /// provides the seed.
    /// </summary>
    public Random Random => random ??= new Random(RandomSeed);

    /// <summary>Seed of <see cref="Random"/>. Use <see cref="CreateRandom"/> to derive an independent sequence from it.</summary>
    public int RandomSeed { get; private set; } = Rnd.Random(0, int.MaxValue);

    protected IRoundController Round => round;

    /// <summary>Sets up the level and the archers, and starts the battle.</summary>
    public abstract void Run();

    /// <summary>Called when the round is over. Loads the scene that follows.</summary>
    /// <param name="winner">The winner, or null if the round ended without one.</param>
    public abstract void Finish(Archer? winner);

    /// <summary>
    /// Sets the random seed of the round. Ignored unless it comes from the left player's client, so both clients use the same seed.
    /// </summary>
    /// <param name="side">Side of the player whose client generated the seed.</param>
    /// <param name="seed">The new <see cref="RandomSeed"/>.</param>
    public void SetRandomSeed(Side side, int seed)
    {
        if (side != Side.Left) return;
        this.LogDebug($"SetRandomSeed {seed}");
        RandomSeed = seed;
        random = new Random(seed);
        HitAnimationVariants.InitRolls();
        HitAnimationVariants.InitCycles(new Random(seed));
    }

    /// <summary>
    /// Creates a random number generator for a single object. It produces the same numbers on both clients, even if they have used
    /// <see cref="Random"/> a different number of times.
    /// </summary>
    /// <param name="id">ID of the object, which must be the same on both clients.</param>
    public Random CreateRandom(uint id) => new(unchecked(RandomSeed * 486187739 + (int)(id * 2654435761)));

    /// <summary>Replaces an archer's controller with a bot.</summary>
    public void ReplaceController(Archer archer, BotSetup bot)
    {
        var controllers = Controllers[(int)archer.Side];
        int i = controllers.FindIndex(controller => controller.Archer == archer);
        controllers[i].Destroy();
        controllers[i] = RoundController.I.AttachController(archer, ArcherControllerKind.AI, bot);
    }

    /// <summary>Passes the archers, their controllers and the random generator on to another mode, which continues the battle.</summary>
    protected void HandOver(FightBeh next)
    {
        next.Archers = Archers;
        next.Controllers = Controllers;
        next.RandomSeed = RandomSeed;
        next.random = random;
    }

    /// <summary>Fills <see cref="Archers"/> with the archers of all <see cref="Controllers"/>.</summary>
    protected void GetArchers() => Archers = [.. Controllers.Select(side => side.ConvertAll(controller => controller.Archer))];

    /// <summary>Sets up the wind, the gravity and the camera. Call this after the level and the archers have been created.</summary>
    protected void PrepareRound(WindParams wind, float gravity, FightState state)
    {
        PlayTerms.I.Init(wind, gravity);
        Prepared.Raise(this);
        if (state == FightState.Fighting) RoundCamera.I.Behavior.SetFightState();
        else RoundCamera.I.Behavior.SetShooterState();
    }
}
