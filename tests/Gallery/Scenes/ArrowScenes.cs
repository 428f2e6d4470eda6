using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Progression;
using Morvek.Common;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery pictures of arrows in flight, and of arrows that have hit the ground, a wall or an archer.</summary>
internal static class ArrowScenes
{
    /// <summary>Launch speed of an arrow from a fully drawn bow.</summary>
    private const float Force = 13.2f;

    /// <summary>Height of the ground, in world units.</summary>
    private const float Ground = -3.1f;

    /// <summary>Distance of each archer from the centre of the field, in world units.</summary>
    private const float Apart = 11;

    private static readonly PaperWorld world = PaperWorld.Castle;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("arrow-flight", () => Build(Volley), seconds: 1.9f),
        new("arrow-hits", () => Build(Volley), seconds: 3.2f),
        new("arrow-glances", () => Build(Glance, prevented: 1), seconds: 1.65f),
        new("arrow-kinds", () => Build(AllKinds), seconds: 1.1f),
        AtEvent("arrow-embers", "Lanterns"),
        AtEvent("arrow-flakes", "Snow"),
    ];

    /// <summary>Creates a gallery entry that shows arrows in flight during a seasonal event.</summary>
    private static Entry AtEvent(string name, string look) => new(name, () =>
    {
        EnvironmentManager.InitInstanceFromEmptyGameObject();
        EnvironmentManager.Instance.Apply(EnvironmentManager.GetEnvironmentConfig(look)!);
        Build(Volley);
    }, seconds: 1.9f);

    /// <summary>Builds a field with a wall and an archer on each side, and starts a routine that shoots arrows.</summary>
    /// <param name="play">Creates the routine from the left and the right archer.</param>
    /// <param name="prevented">
    /// Fraction of the damage that the ground and the wall block. At 1, arrows glance off instead of sticking.
    /// </param>
    private static void Build(Func<Archer, Archer, IEnumerator> play, float prevented = 0)
    {
        GameLayers.SetCollisions(Stage.Current.Physics);
        GameTemplates.Register();
        HitAnimationVariants.InitCycles();
        Stage.Current.Renderer.Background = world.Tone(1.3f);

        var camera = RoundCamera.Create();
        camera.SetSize(Style.H / Style.Unit / 2);
        camera.Behavior.IsLocked = true;
        camera.PlayRect = new(-20, -20, 40, 60);

        new SceneObject("clock").Add<ShotTimerController>();
        new SceneObject("effects").Add<PoolController>();
        PlayTerms.I.Init(GlobalValues.DefaultWind, GlobalValues.DefaultGravity);
        var round = new SceneObject("round").Add(new RoundController { Enabled = false });
        var fight = new Fight(round);
        round.FightBeh = fight;
        round.SwitchMasterRole(true);
        TurnController.I.SetStrategy(InputModeType.FreeShooting);

        Block(new(0, Ground - 1), new(40, 2), prevented);
        Block(new(5, Ground + 1.2f), new(0.8f, 2.4f), prevented);
        var left = Add(fight, Side.Left, ShieldSize.None);
        var right = Add(fight, Side.Right, ShieldSize.None);
        ShotTimerController.I.StartShotTimer();
        left.Body.StartRoutine(play(left, right));
    }

    private static Archer Add(Fight fight, Side side, ShieldSize shield)
    {
        var archer = Archer.Create(
            new()
            {
                Name = side.ToString(), Location = new(side, 0), Health = 1000, Shield = 50, ShieldSize = shield, BowLevel = 1, Bow = BowType.BowSimple,
                Arrows = [.. Enumerable.Range(0, 14).Select(static i => new QuiverEntry((ArrowheadType)i, 1, -1))], Flag = FlagPicture.CreateBlank(),
            },
            ArcherControllerKind.Input, new(side == Side.Left ? -Apart : Apart, Ground));
        archer.Body.SetFlagVisible(false);
        fight.Archers[(int)side].Add(archer);
        return archer;
    }

    private static void Block(Vector2 middle, Vector2 size, float prevented)
    {
        var block = new SceneObject("block") { Position = new(middle, 0.5f), Layer = GameLayers.Geometry };
        block.Add(new BoxCollider { Size = size });
        block.Add(new StuffDamageReceiver { Prevent = prevented });
        block.Add(new Drawing(canvas =>
        {
            using var paper = new Paper(canvas, world);
            var (w, h) = (size.X * Style.Unit, size.Y * Style.Unit);
            paper.Cut(world.Tone(7), world.Tone(1), new(0, -1), 4, Shape.Box(-w / 2, -h / 2, w, h));
        }));
    }

    private static IEnumerator Volley(Archer left, Archer right)
    {
        (float Aim, float Pull)[] shots = [(0.52f, 0.7f), (0.55f, 0.82f), (0.6f, 0.78f), (0.62f, 0.93f), (0.6f, 0.96f), (0.59f, 0.99f), (0.5f, 1)];
        foreach (var (aim, pull) in shots)
        {
            Shoot(left, ArrowheadType.Empty, aim, pull, default);
            yield return Wait.Seconds(0.12f);
        }
    }

    private static IEnumerator Glance(Archer left, Archer right)
    {
        Shoot(left, ArrowheadType.Empty, 0.6f, 0.78f, default);
        Shoot(left, ArrowheadType.Empty, 0.53f, 0.7f, default);
        yield break;
    }

    private static IEnumerator AllKinds(Archer left, Archer right)
    {
        foreach (var (i, kind) in Enum.GetValues<ArrowheadType>().Where(static kind => kind != ArrowheadType.None).Index())
            Shoot(i % 2 == 0 ? left : right, kind, 0.56f, 0.85f, new(0, i * 0.62f - 0.5f));
        yield break;
    }

    /// <summary>Launches an arrow without animating the archer.</summary>
    /// <param name="archer">The archer who owns the arrow.</param>
    /// <param name="kind">Type of the arrow.</param>
    /// <param name="aim">Direction of the shot. 0.5 is straight ahead, 1 is straight up.</param>
    /// <param name="pull">How far the bow is drawn, from 0 to 1.</param>
    /// <param name="off">Offset of the arrow's start from the archer's bow, in world units.</param>
    internal static void Shoot(Archer archer, ArrowheadType kind, float aim, float pull, Vector2 off)
    {
        var arrow = ArrowFactory.Create(kind, level: 1, bowLevel: 1, archer);
        arrow.Transform.Position = new(archer.Body.Position + off + new Vector2(0.72f * archer.Body.Facing, 1.39f), 0);
        arrow.Launch(MathUtils.AimToAngle(aim, arrow.IsTowardRight).ToRadians(), pull * Force, withSound: false);
    }

    /// <summary>Battle mode that only holds the archers. It has no turns and never ends.</summary>
    private sealed class Fight(IRoundController round) : FightBeh(round)
    {
        public override bool UsesTurnTimer => false;

        public override void Run() { }

        public override void Finish(Archer? winner) { }
    }
}
