using System.Collections;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of archers in battle. Each row shows the same action at successive moments, from left to right.</summary>
internal static class ArcherScenes
{
    /// <summary>When the screenshot is taken, in seconds after the scene starts.</summary>
    private const float PictureTime = 7;

    /// <summary>Vertical distance between the rows of archers, in world units.</summary>
    private const float RowDistance = 3.62f;

    /// <summary>Height of the floor in the top row, in world units.</summary>
    private const float TopRowHeight = 4.25f;

    private static readonly PaperWorld world = PaperWorld.Castle;
    private static readonly FullCustomization plainOutfit = new();
    private static readonly FullCustomization fullOutfit = new()
    {
        hat = HatType.HatWizard, glasses = GlassesType.GlassesPilot, beard = BeardType.Beard3, bow = BowType.BowDragon,
    };

    public static readonly IReadOnlyList<Entry> Entries =
    [
        CreateEntry("archer-shoots",
            new([0.1f, 0.25f, 0.4f, 0.6f, 0.9f], TakeArrow),
            new([0.05f, 0.12f, 0.2f, 0.35f, 0.6f], Aim, plainOutfit, PreparationTime: 1.2f),
            new([0.02f, 0.06f, 0.12f, 0.3f, 0.7f], Shoot, fullOutfit, PreparationTime: 2),
            new([0.1f, 0.3f, 0.5f, 0.7f, 1f], static archer => archer.ChangeArrow(ArrowheadType.Fire), Side: Side.Right, PreparationTime: 1.2f)),
        CreateEntry("archer-is-hit",
            new([0.05f, 0.2f, 0.5f, 0.9f, 1.3f], static archer => Hit(archer, BodyPart.Head), fullOutfit),
            new([0.05f, 0.2f, 0.5f, 0.9f, 1.3f], static archer => Hit(archer, BodyPart.Spine3)),
            new([0.05f, 0.2f, 0.5f, 0.9f, 1.3f], static archer => Hit(archer, BodyPart.Spine1), Side: Side.Right),
            new([0.05f, 0.2f, 0.5f, 0.9f, 1.3f], static archer => Hit(archer, BodyPart.Leg), Side: Side.Right)),
        CreateEntry("archer-elements",
            new([0.05f, 0.2f, 0.5f, 0.9f, 1.3f], static archer => Hit(archer, BodyPart.Spine3, DamageKind.Fire)),
            new([0.05f, 0.3f, 0.8f, 1.5f, 2.6f], static archer => Hit(archer, BodyPart.Spine1, DamageKind.Ice)),
            new([0.05f, 0.2f, 0.5f, 0.9f, 1.3f], static archer => archer.Interact(ElectroAction.Discharge), Side: Side.Right),
            new([0.05f, 0.2f, 0.5f, 0.9f, 1.3f], static archer => Hit(archer, BodyPart.Head, DamageKind.Bird, damage: 0.1f), fullOutfit, Side.Right)),
        CreateEntry("archer-falls",
            new([0.1f, 0.4f, 1, 3.2f, 3.6f, 4.2f, 4.8f, 5], static archer => Hit(archer, BodyPart.Spine3, DamageKind.Heavy, 20), fullOutfit),
            new([0.1f, 0.4f, 1, 3.2f, 3.6f, 4.2f, 4.8f, 5], static archer => Hit(archer, BodyPart.Leg, DamageKind.Explosion, 300), Side: Side.Right),
            new([0.1f, 0.3f, 0.6f, 1, 1.5f, 2.5f], static archer => Hit(archer, BodyPart.Head, damage: 1000), fullOutfit),
            new([0.1f, 0.3f, 0.6f, 1, 1.5f, 2.5f], static archer => Hit(archer, BodyPart.Spine3, DamageKind.Explosion, 300, 1000), Side: Side.Right)),
        CreateEntry("archer-stars",
            new([0.5f, 1, 2, 4.8f, 5], HitHead, fullOutfit),
            new([0.5f, 1, 2, 4.8f, 5], HitHead, new() { hat = HatType.HairMogul }, Side.Right),
            new([3.3f, 3.7f, 4.1f, 4.5f], HitHead),
            new([5, 5.1f, 5.2f, 5.3f, 5.4f], HitHead, new() { hat = HatType.HairBuns }, Side.Right)),
        CreateEntry("archer-doll",
            new([0, 0.1f, 0.3f, 0.6f, 1], static archer => HitShield(archer, 5), Shield: ShieldSize.Medium, Template: "DummyTraining"),
            new([0.05f, 0.2f, 0.5f, 0.9f, 1.3f], static archer => Hit(archer, BodyPart.Head), Side: Side.Right, Template: "ArcherDummy"),
            new([0.05f, 0.2f, 0.5f, 0.9f, 1.3f], static archer => Hit(archer, BodyPart.Spine3, damage: 1000), Side: Side.Right, Template: "ArcherDummy")),
        CreateEntry("archer-shield",
            new([0, 0.1f, 0.3f, 0.6f, 1], static archer => HitShield(archer, 5), Shield: ShieldSize.Medium),
            new([0.1f, 0.3f, 0.45f, 0.6f, 0.9f, 1.3f, 1.8f, 2.2f], static archer => archer.Body.DropShield(), Shield: ShieldSize.Medium),
            new([0.05f, 0.2f, 0.5f, 1, 2], static archer => HitShield(archer, 1000), Shield: ShieldSize.Big, Side: Side.Right),
            new([0.3f, 0.6f, 0.9f, 1.2f, 1.6f, 2], static archer => archer.RaiseWon())),
    ];

    private static Entry CreateEntry(string name, params Row[] rows) => new(name, () => Build(rows), PictureTime);

    private static void Build(Row[] rows)
    {
        GameLayers.SetCollisions(Stage.Current.Physics);
        GameTemplates.Register();
        HitAnimationVariants.InitCycles();
        Stage.Current.Renderer.Background = world.Tone(1.3f);

        var camera = RoundCamera.Create();
        camera.SetSize(Style.H / Style.WorldUnit / 2);
        camera.Behavior.IsLocked = true;

        new SceneObject("clock").Add<ShotTimerController>();
        var round = new SceneObject("round").Add(new RoundController { Enabled = false });
        var fight = new IdleBattleMode(round);
        round.FightBeh = fight;
        TurnController.I.SetStrategy(InputModeType.FreeShooting);

        for (int i = 0; i < rows.Length; i++) Build(rows[i], TopRowHeight - i * RowDistance, fight);
    }

    private static void Build(Row row, float y, IdleBattleMode fight)
    {
        var floor = new SceneObject("floor") { Position = new(0, y, 1), Layer = GameLayers.Geometry };
        floor.Add(new BoxCollider { Size = new(40, 0.4f), Offset = new(0, -0.2f) });
        floor.Add(new Drawing(canvas =>
        {
            using var paper = new Paper(canvas, world);
            paper.Cut(world.Tone(7), world.Tone(1), new(0, -1), 4, Shape.Box(-1500, 0, 3000, 0.3f * Style.WorldUnit));
        }));

        const float rowWidth = 25;
        float step = rowWidth / row.Times.Length;
        for (int i = 0; i < row.Times.Length; i++)
        {
            var setup = new ArcherSetup
            {
                Name = $"{i}", Location = new(row.Side, 0), Health = 100, Shield = 50, ShieldSize = row.Shield, BowLevel = 1,
                Bow = row.Outfit?.bow ?? BowType.BowSimple,
                Look = row.Outfit is { } look ? new(look.hat, look.glasses, look.beard) : new(HatType.NoHat, GlassesType.NoGlasses, BeardType.NoBeard),
                Arrows = [new(ArrowheadType.Empty, 1, -1), new(ArrowheadType.Fire, 1, 3)], Flag = FlagPicture.CreateBlank(),
            };

            var archer = Archer.Create(setup, ArcherControllerKind.Input, new((i + 0.5f) * step - rowWidth / 2, y), row.Template);
            archer.Body.SetFlagVisible(false);
            fight.Add(archer);
            archer.Body.StartRoutine(PerformAction(archer, row, PictureTime - row.Times[i]));
        }
    }

    /// <summary>Coroutine that makes an archer perform a row's action at a given time, in seconds after the scene starts.</summary>
    private static IEnumerator PerformAction(Archer archer, Row row, float actionTime)
    {
        if (row.PreparationTime > 0)
        {
            yield return Wait.Seconds(actionTime - row.PreparationTime);
            archer.Body.TakeArrow();
            yield return Wait.Seconds(1);
            if (row.PreparationTime > 1.5f) Aim(archer);
            yield return Wait.Seconds(row.PreparationTime - 1);
        }
        else yield return Wait.Seconds(actionTime);

        RoundController.I.FightBeh.SetRandomSeed(Side.Left, 5); // the same random reaction for every archer
        row.Perform(archer);
    }

    private static void TakeArrow(Archer archer) => archer.Body.TakeArrow();

    private static void Aim(Archer archer)
    {
        archer.BeginAim();
        archer.PullAim(0.62f, 1);
    }

    private static void Shoot(Archer archer) => archer.Shoot(0.62f, 1, archer.Body.ArrowPosition);

    private static void Hit(Archer archer, BodyPart part, DamageKind kind = DamageKind.ArrowRegular, float force = 40, float damage = 25)
    {
        var receiver = archer.Body.Stuff.PartReceivers.First(it => it.Type == part);
        var position = receiver.Transform.Position;
        archer.DealDamage(damage, new(position.X, position.Y, -archer.Body.Facing, 0.2f, force, kind), part, receiver.PartNum);
    }

    private static void HitHead(Archer archer) => Hit(archer, BodyPart.Head, DamageKind.Heavy, 20);

    private static void HitShield(Archer archer, float damage)
    {
        var position = archer.Body.Shield!.Transform.Position;
        archer.Body.Shield.TakeDamage(new(damage), new(position.X, position.Y, -archer.Body.Facing, 0, 40, DamageKind.ArrowRegular), null, null);
    }

    /// <summary>A row of archers that shows successive moments of the same action.</summary>
    /// <param name="Times">
    /// Time between the action and the screenshot for each archer, in seconds. The row has one archer per value.
    /// </param>
    /// <param name="Perform">The action.</param>
    /// <param name="Outfit">The archers' outfit and bow. Null for a simple bow and no outfit.</param>
    /// <param name="Side">The archers' side. Archers on the left face right.</param>
    /// <param name="Shield">Size of the archers' shields.</param>
    /// <param name="PreparationTime">
    /// How long before the action the archers take an arrow, in seconds, or 0 for no arrow. Above 1.5, they also aim.
    /// </param>
    /// <param name="Template">Name of the template used to create the archers.</param>
    private sealed record Row(
        float[] Times,
        Action<Archer> Perform,
        FullCustomization? Outfit = null,
        Side Side = Side.Left,
        ShieldSize Shield = ShieldSize.None,
        float PreparationTime = 0,
        string Template = "Archer");

    /// <summary>Minimal battle mode that only provides the archers. There are no turns, and the battle never ends.</summary>
    private sealed class IdleBattleMode(IRoundController round) : FightBeh(round)
    {
        public override bool UsesTurnTimer => false;

        public void Add(Archer archer) => Archers[(int)archer.Side].Add(archer);

        public override void Run() { }

        public override void Finish(Archer? winner) { }
    }
}
