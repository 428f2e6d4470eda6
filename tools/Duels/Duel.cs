using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Tools.Duels;

/// <summary>A battle in which nobody at this machine takes part. It writes down what happens.</summary>
internal sealed class Duel(IRoundController round, Encounter encounter) : FightBeh(round)
{
    private readonly List<Turn> turns = [];
    private Side shooter;
    private int shotsBefore;
    private float healthBefore;

    public override bool UsesTurnTimer => true;

    /// <summary>Nobody before the end.</summary>
    public Side? Winner { get; private set; }

    public bool IsOver => Winner is not null;

    public IReadOnlyList<Turn> Turns => turns;

    private Archer Shooter => Archers[(int)shooter][0];

    private Archer Target => Archers[(int)shooter.Opposite()][0];

    public override void Run()
    {
        SetRandomSeed(Side.Left, Rnd.Random(0, int.MaxValue));
        var (world, distance, layout) = encounter.Ground;
        LevelController.I.BuildLevelWithObstacles(distance, layout, world, encounter.Ground.Birds);
        TurnController.I.SetStrategy(InputModeType.Simple);
        Controllers = [[Create(Side.Left)], [Create(Side.Right)]];
        GetArchers();
        TurnController.I.TurnStarted += OnTurnStarted;
        TurnController.I.ArcherSwitched += _ => EndTurn();
        PrepareRound(encounter.IsFirst ? FirstDuel.Wind : GlobalValues.DefaultWind, GlobalValues.DefaultGravity, FightState.Fighting);
        Round.Begin(isMaster: true);
        GameInputManager.SetEnabled(false);
        TurnController.I.BeginFirstTurn(new(Side.Left, 0));
    }

    public override void Finish(Archer? winner)
    {
        EndTurn();
        Winner = winner?.Side;
    }

    private ArcherController Create(Side side)
    {
        var (duelist, place) = (encounter[side], new Location(side, 0));
        int gear = duelist.Gear;
        var data = OwnStartData.Build("duel", $"{side}") with
        {
            Loc = place, BowLevel = gear, ShieldLevel = gear, Heart = gear, Arrowheads = [new(ArrowheadType.Empty, gear, Amount: -1), .. duelist.Arrows],
        };
        var setup = ArcherFactory.Describe(place, data);
        if (duelist.Bot is { } level)
        {
            if (encounter.IsFirst) setup = FirstDuel.Weaken(setup);
            return ArcherFactory.CreateArcher(setup, ArcherControllerKind.AI, new BotSetup(BotBehaviorType.Humanized, level, ReplacesPlayer: false));
        }
        var archer = ArcherFactory.CreateAlone(setup, ArcherControllerKind.AI);
        var marksman = archer.Body.Object.Add(new Marksman { Archer = archer });
        marksman.Setup(duelist.Error);
        return marksman;
    }

    private void OnTurnStarted(Location place)
    {
        shooter = place.Side;
        (shotsBefore, healthBefore) = (CountShots(), HealthOf(Target));
    }

    /// <summary>The first call after each turn counts.</summary>
    private void EndTurn()
    {
        if (healthBefore == 0) return;
        ArrowheadType? arrow = CountShots() > shotsBefore ? Shooter.CurrentArrowhead : null;
        turns.Add(new(shooter, arrow, (int)MathF.Round(Shooter.AimBlend * 180 - 90), healthBefore - HealthOf(Target), Target.Health.Current, Time.Now));
        healthBefore = 0;
    }

    private int CountShots() => Shooter.ArrowStacks.Values.Sum(static stack => stack.Shots);

    private static float HealthOf(Archer archer) => archer.Health.Current + archer.ShieldHealth.Current;
}
