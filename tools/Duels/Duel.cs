using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Tools.Duels;

/// <summary>Game mode for battles without human players. Records every turn.</summary>
internal sealed class Duel(IRoundController round, Encounter encounter) : FightBeh(round)
{
    private readonly List<Turn> turns = [];
    private Side shooter;

    /// <summary>Number of arrows that the shooter had shot when the turn started.</summary>
    private int shotsBefore;

    /// <summary>Health and shield of the target when the turn started, or 0 while no turn needs to be recorded.</summary>
    private float healthBefore;

    public override bool UsesTurnTimer => true;

    /// <summary>Side of the winner, or null until the battle is over.</summary>
    public Side? Winner { get; private set; }

    public bool IsOver => Winner is not null;

    /// <summary>All turns so far.</summary>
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
        var duelist = encounter[side];
        var place = new Location(side, 0);
        int gear = duelist.Gear;
        var data = OwnStartData.Build("duel", $"{side}") with
        {
            Loc = place,
            BowLevel = gear,
            ShieldLevel = gear,
            Heart = gear,
            Arrowheads = [new(ArrowheadType.Empty, gear, Amount: -1), .. duelist.Arrows],
        };

        var setup = ArcherFactory.Describe(place, data);

        if (duelist.Bot is { } level)
        {
            if (encounter.IsFirst) setup = FirstDuel.Weaken(setup);
            var bot = new BotSetup(BotBehaviorType.Humanized, level, ReplacesPlayer: false);
            return ArcherFactory.CreateArcher(setup, ArcherControllerKind.AI, bot);
        }

        var archer = ArcherFactory.CreateAlone(setup, ArcherControllerKind.AI);
        var marksman = archer.Body.Object.Add(new Marksman { Archer = archer });
        marksman.Setup(duelist.Error);
        return marksman;
    }

    private void OnTurnStarted(Location place)
    {
        shooter = place.Side;
        shotsBefore = CountShots();
        healthBefore = HealthOf(Target);
    }

    /// <summary>Records the turn that has ended. Does nothing if it has already been recorded.</summary>
    private void EndTurn()
    {
        if (healthBefore == 0) return;

        ArrowheadType? arrow = CountShots() > shotsBefore ? Shooter.CurrentArrowhead : null;
        int angle = (int)MathF.Round(Shooter.AimBlend * 180 - 90);
        turns.Add(new(shooter, arrow, angle, healthBefore - HealthOf(Target), Target.Health.Current, Time.Now));
        healthBefore = 0;
    }

    /// <summary>Returns how many arrows the current shooter has shot in this battle.</summary>
    private int CountShots() => Shooter.ArrowStacks.Values.Sum(static stack => stack.Shots);

    /// <summary>Returns an archer's health, including the shield.</summary>
    private static float HealthOf(Archer archer) => archer.Health.Current + archer.ShieldHealth.Current;
}
