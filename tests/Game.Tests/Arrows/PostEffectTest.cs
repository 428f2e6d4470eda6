using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Tests.Battle;

namespace Kelthorn.Tests.Arrows;

/// <summary>What stays on an archer: the left one shoots, the right one has it.</summary>
public sealed class PostEffectTest
{
    private ArcherStage stage = null!;
    private Archer shooter = null!, victim = null!;

    [SetUp]
    public void SetUp()
    {
        stage = new ArcherStage();
        stage.Headless.Add<PoolController>();
        (shooter, victim) = (stage.Add(Side.Left), stage.Add(Side.Right));
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    /// <summary>8 points a bite: at once, not in the turn right after the shot, and then as his turns begin.</summary>
    [Test]
    public void FireBitesUntilItsTurnsAreOver()
    {
        victim.Notifier.AddPostEffect(Fire(turns: 3, bite: 8));
        Assert.That(victim.Health.Current, Is.EqualTo(92));
        AwaitRest();
        foreach (int left in (ReadOnlySpan<int>)[92, 84, 76, 76])
        {
            PlayTurn(victim);
            Assert.That(victim.Health.Current, Is.EqualTo(left));
        }
        Assert.That(victim.PostEffects, Is.Empty);
    }

    /// <summary>A new one takes the place of one that is just at work: the turn goes on once, and the new one has all its turns.</summary>
    [Test]
    public void AnEffectThatIsGoneEndsWhatItHasBegunAndCountsNothing()
    {
        victim.AddPostEffect(Fire(turns: 3, bite: 8));
        AwaitRest();
        PlayTurn(victim);
        victim.BeginPostEffectsTurn();
        Assert.That(victim.PostEffectActions, Is.EqualTo(1), "his turn waits for the fire");
        var next = Fire(turns: 2, bite: 1);
        victim.AddPostEffect(next);
        int ended = 0;
        TurnController.I.PostEffectEnded += _ => ended++;
        AwaitRest();
        Assert.That((victim.PostEffectActions, ended, next.TurnsLeft), Is.EqualTo((0, 1, 1)), "its first bite is counted");
    }

    /// <summary>Steps of a tenth of a unit; his feet are as wide as 3.8 of them to each side.</summary>
    [TestCase(1.1f, 8, true)]
    [TestCase(1.5f, 8, false)]
    [TestCase(1.5f, 12, true)]
    [TestCase(1.1f, 0, false, TestName = "Flames that don't walk keep nobody waiting")]
    public void FlamesWalkToHisFeet(float away, int steps, bool reach)
    {
        SpreadController.Spawn(SpreadKind.Fire).Setup(new(victim.Body.Position.X - away, 0), new(0, 1), steps, Fire(3, 8), DamageKind.Fire);
        Assert.That(ActorsCounter.I.Count, Is.EqualTo(steps > 0 ? 1 : 0));
        stage.Headless.Run(steps * 0.05 + 0.1);
        Assert.That(victim.IsPostEffectOnWispling(EffectSourceType.Arrow_Fire), Is.EqualTo(reach));
        AwaitRest();
    }

    private static FirePostEffect Fire(int turns, float bite) => new(new(turns, KeepType.Givable, Single: false, EffectSourceType.Arrow_Fire, bite), bite);

    private void PlayTurn(Archer archer)
    {
        archer.BeginPostEffectsTurn();
        AwaitRest();
        archer.EndTurn(skipped: false);
    }

    private void AwaitRest()
    {
        Assert.That(stage.Headless.RunUntil(static () => ActorsCounter.I.Count == 0, atMost: 10), $"still running: {ActorsCounter.I.Names}");
        stage.Headless.Frames(2);
    }
}
