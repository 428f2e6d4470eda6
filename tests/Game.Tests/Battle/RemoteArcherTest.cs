using Kelthorn.Arrows;
using Kelthorn.Battle;

namespace Kelthorn.Tests.Battle;

public sealed class RemoteArcherTest
{
    private ArcherStage stage = null!;
    private Archer archer = null!;
    private RemoteArcherController controller = null!;

    [SetUp]
    public void SetUp()
    {
        stage = new ArcherStage();
        stage.Add(Side.Left);
        archer = stage.Add(Side.Right, static setup => setup with { ShieldSize = ShieldSize.Medium }, ArcherControllerKind.Remote);
        controller = (RemoteArcherController)ArcherFactory.AttachController(archer, ArcherControllerKind.Remote, new InputSetup(InputModeType.Simple));
        TurnController.I.NotifyPostEffectEnded(archer.Location);
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    /// <summary>
    /// The shot arrives while the archer is still dropping the shield, drawing an arrow from the quiver or changing arrows, or after that.
    /// </summary>
    [TestCase(0.1, ArrowheadType.Empty)]
    [TestCase(1, ArrowheadType.Empty)]
    [TestCase(1, ArrowheadType.Fire)]
    [TestCase(1.6, ArrowheadType.Fire)]
    [TestCase(5, ArrowheadType.Empty)]
    public void ARemoteShotIsNeverLost(double delay, ArrowheadType arrow)
    {
        stage.Headless.Run(delay);
        if (arrow != ArrowheadType.Empty) controller.ChangeArrow(arrow);
        stage.Headless.Run(0.1);
        controller.Shoot(0.6f, 1, archer.Body.ArrowPosition);
        Assert.That(MissileCounter.I.GetArrows().Select(static it => it.ArrowType), Is.EqualTo(new[] { arrow }));
        stage.Headless.Frames(1);
        Assert.That(archer.Body.Figure.Wispling.BowOnBack, Is.Zero, "the arrow leaves a bow in the archer's hand");
    }

    /// <summary>The opponent's client sends one aim sample per frame, twice a second.</summary>
    [TestCase(60, 5)]
    [TestCase(20, 5)]
    [TestCase(60, 120, TestName = "The opponent's client can draw more frames than usual")]
    public void TheOpponentsAimIsPlayedBackWhenTheArcherIsReady(int framesPerSecond, int sampleCount)
    {
        controller.BeginAim();
        controller.SetAimSamples(0.8f, [.. Enumerable.Range(0, sampleCount).Select(i => float.Lerp(0.5f, 0.7f, i / (sampleCount - 1f)))]);
        stage.Headless.Run(0.3);
        Assert.That(archer.IsAiming, Is.False);
        Assert.That(stage.Headless.RunUntil(() => archer.IsAiming, timeout: 5));
        Run(0.25);
        Assert.That(archer.AimBlend, Is.InRange(0.52f, 0.68f));
        Run(1);
        Assert.That(archer.AimBlend, Is.EqualTo(0.7f).Within(0.001f));
        Assert.That(archer.AimPower, Is.EqualTo(0.8f));

        void Run(double seconds)
        {
            for (int i = 0; i < seconds * framesPerSecond; i++) stage.Headless.Frame(1.0 / framesPerSecond);
        }
    }
}
