using System.Numerics;

namespace Kelthorn.Engine.Tests;

public sealed class MotionTest
{
    private UiStage ui = null!;
    private RectTransform card = null!;
    private readonly List<string> events = [];

    [SetUp]
    public void SetUp()
    {
        ui = new UiStage();
        card = ui.AddBox("card", 0, 0, 100, 100);
        events.Clear();
    }

    [TearDown]
    public void TearDown() => ui.Dispose();

    private Animator CreateAnimator()
    {
        var animator = card.Object.Add<Animator>()
            .On("Show", new Clip().Move(card, new(100, 0), 0.5f, from: new(0, 0)).Call(0.25f, () => events.Add("half")), endState: "Shown")
            .On("Hide", new Clip().Move(card, new(0, 0), 0.5f), endState: "Hidden")
            .On("Spin", new Clip { Loops = true }.Turn(card, 90, 0.5f, from: 0, ease: Ease.Linear));
        animator.Ended += events.Add;
        return animator;
    }

    [Test]
    public void AClipEndsInItsStateAndReportsItsEnd()
    {
        var animator = CreateAnimator();
        animator.SetTrigger("Show");
        Assert.That((animator.State, card.AnchoredPosition.X), Is.EqualTo(("Show", 0f)));
        ui.Time.Run(0.6);
        Assert.That((animator.State, card.AnchoredPosition.X), Is.EqualTo(("Shown", 100f)));
        Assert.That(events, Is.EqualTo(new[] { "half", "Show" }));
    }

    [Test]
    public void EveryClipReportsItsEndUnlessItIsDestroyed()
    {
        var animator = CreateAnimator();
        animator.SetTrigger("Unknown");
        Assert.That((animator.State, string.Join(' ', events)), Is.EqualTo(("Unknown", "Unknown")), "a trigger without a clip ends immediately");

        events.Clear();
        animator.SetTrigger("Show");
        ui.Time.Run(0.1);
        float positionX = card.AnchoredPosition.X;
        animator.SetTrigger("Hide");
        Assert.That(events, Is.EqualTo(new[] { "Show" }), "the first clip ends because another replaces it");
        Assert.That(card.AnchoredPosition.X, Is.EqualTo(positionX).And.GreaterThan(0), "the next clip continues from the current position");

        card.Object.SetActive(false);
        Assert.That((animator.State, card.AnchoredPosition.X), Is.EqualTo(("Hidden", 0f)), "deactivating the object skips to the end of the clip");
        animator.SetTrigger("Show");
        Assert.That((animator.State, card.AnchoredPosition.X), Is.EqualTo(("Shown", 100f)), "on an inactive object, a clip ends immediately");
        Assert.That(events, Is.EqualTo(new[] { "Show", "Hide", "half", "Show" }));

        card.Object.SetActive(true);
        events.Clear();
        animator.SetTrigger("Spin");
        Assert.That(events, Is.EqualTo(new[] { "Spin" }), "a looping clip reports its end as soon as it starts");
        ui.Time.Run(0.75);
        Assert.That(card.LocalAngle, Is.EqualTo(45).Within(4));

        animator.SetTrigger("Show");
        card.Object.Destroy();
        ui.Time.Run(1);
        Assert.That(events, Is.EqualTo(new[] { "Spin" }), "a destroyed animator reports nothing");
    }

    [Test]
    public void ATriggerThatAListenerReplacesAtOnceAlsoReportsItsEnd()
    {
        var animator = CreateAnimator();
        animator.Ended += trigger =>
        {
            if (trigger == "Show") animator.SetTrigger("Hide");
        };
        animator.SetTrigger("Show");
        animator.SetTrigger("Unknown");
        Assert.That((animator.State, string.Join(' ', events)), Is.EqualTo(("Hide", "Show Unknown")));
    }

    [Test]
    public void SpeedCanPauseOrAccelerateAClip()
    {
        var animator = CreateAnimator();
        animator.SetTrigger("Show");
        animator.Speed = 0;
        ui.Time.Run(1);
        Assert.That(animator.State, Is.EqualTo("Show"));
        animator.Speed = 10;
        ui.Time.Run(0.1);
        Assert.That(animator.State, Is.EqualTo("Shown"));
    }

    [Test]
    public void ATweenEndsAtItsTargetAndReportsItsEnd()
    {
        card.MoveTo(new(300, 40), 0.5f, onEnd: () => events.Add("first"));
        ui.Time.Run(0.25);
        Assert.That(card.AnchoredPosition.X, Is.InRange(151, 299));

        card.MoveTo(new(10, 20), 0.25f, onEnd: () => events.Add("second"));
        Assert.That(events, Is.EqualTo(new[] { "first" }), "the new tween replaces the first one");
        card.Object.SetActive(false);
        ui.Time.Run(0.3);
        Assert.That(card.AnchoredPosition, Is.EqualTo(new Vector2(10, 20)), "a tween continues while its object is inactive");
        card.ScaleTo(new(2), 0, onEnd: () => events.Add("at once"));
        Assert.That(events, Is.EqualTo(new[] { "first", "second", "at once" }));

        Time.Scale = 0;
        card.Object.Tween(0, 1, 0.1f, _ => { }, onEnd: () => events.Add("game time"));
        card.Object.Tween(0, 1, 0.1f, _ => { }, onEnd: () => events.Add("real time"), useRealTime: true);
        ui.Time.Run(0.2);
        Assert.That(events[^1], Is.EqualTo("real time"));

        Time.Scale = 1;
        card.Object.Destroy();
        ui.Time.Run(0.2);
        Assert.That(events[^1], Is.EqualTo("real time"), "a tween doesn't report its end once its object is destroyed");
    }

    [Test]
    public void CurvesPassThroughTheirKeysWithTheirTangents()
    {
        var curve = new Curve(new CurveKey(0, 0, 0, 1), new CurveKey(1, 1, 1, 0), new CurveKey(3, 5, 0, 0));
        Assert.That(new[] { -1f, 0, 0.3f, 1, 2, 3, 9 }.Select(curve.Evaluate), Is.EqualTo(new[] { 0f, 0, 0.3f, 1, 3, 5, 5 }).Within(1e-5));
        var wave = new Curve(new CurveKey(0, 0, 1, 1), new CurveKey(1, 1, 1, 1)) { Ends = CurveEnd.Swing };
        Assert.That(new[] { 1.25f, 2.25f, -0.25f }.Select(wave.Evaluate), Is.EqualTo(new[] { 0.75f, 0.25f, 0.25f }).Within(1e-5));
        var smooth = Curve.Through((0, 0), (1, 1), (2, 0));
        Assert.That((smooth.Evaluate(0.5f), smooth.Evaluate(1)), Is.EqualTo((0.625f, 1f)));
    }
}
