using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;

namespace Kelthorn.Tests.Battle;

public sealed class ArcherActionsTest
{
    private ArcherStage stage = null!;

    [SetUp]
    public void SetUp() => stage = new ArcherStage();

    [TearDown]
    public void TearDown() => stage.Dispose();

    private static DamageData CreateHit(Archer archer, DamageKind kind, float force = 40) =>
        new(archer.Body.Position.X, 1, -archer.Body.Facing, 0.2f, force, kind);

    /// <summary>Performs random combinations of actions, hits and interruptions.</summary>
    [Test]
    public void NoActionKeepsTheTurnWaitingForever([Range(1, 30), Values(102, 168, 197, 359)] int seed)
    {
        var random = new Random(seed);
        var archers = new[] { stage.Add(Side.Left, setup => setup with { ShieldSize = ShieldSize.Medium }), stage.Add(Side.Right) };
        for (int i = 0; i < 60; i++)
        {
            var archer = archers[random.Next(2)];
            if (archer.Body.IsAlive()) PerformRandomAction(archer, random);
            stage.Headless.Run(random.Next(4) * 0.3 * random.NextDouble());
        }

        bool haveAllEnded = stage.Headless.RunUntil(() => ActorsCounter.I.Count == 0, timeout: 15);
        Assert.That(haveAllEnded, $"still running: {ActorsCounter.I.Names}");
    }

    private static void PerformRandomAction(Archer archer, Random random)
    {
        var body = archer.Body;
        switch (random.Next(40))
        {
            case < 6: body.TakeArrow(); break;
            case < 9: body.DropShield(); break;
            case < 12: archer.ChangeArrow(random.Next(2) == 0 ? ArrowheadType.Empty : ArrowheadType.Fire); break;
            case < 16: archer.BeginAim(); break;
            case < 18: archer.PullAim(random.NextSingle(), random.NextSingle()); break;
            case < 20: archer.EndAim(); break;
            case < 23 when body.ArrowFactory.CurrentArrow is not null: archer.Shoot(0.6f, 1, body.ArrowPosition); break;
            case < 25: archer.SkipTurn(); break;
            case < 27: archer.Interact(ElectroAction.Discharge); break;
            case < 29: body.ReactToShieldHit((DamageKind)random.Next(21)); break;
            case 29: body.RestoreShield(); break;
            case 30: body.Shield?.SetActive(true, false, 1); break;
            case 31: archer.RaiseWon(); break;
            case 32 when random.Next(4) == 0: body.Object.Destroy(); break;
            case 33: body.Object.SetActive(false); body.Object.SetActive(true); break;
            default:
                int partNumber = random.Next(-1, body.Stuff.PartReceivers.Count);
                archer.DealDamage(random.Next(12), CreateHit(archer, (DamageKind)random.Next(21), random.Next(200)), BodyPart.None, partNumber);
                break;
        }
    }
}
