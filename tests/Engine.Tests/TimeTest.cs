namespace Kelthorn.Engine.Tests;

public sealed class TimeTest
{
    [Test]
    public void EndlessMovementsStaySmoothIfTheGameHasBeenOpenForDays()
    {
        using var stage = new HeadlessStage();
        var clock = stage.Stage.Clock;
        clock.Scale = (float)TimeSpan.FromDays(10).TotalSeconds;
        for (int i = 0; i < 10; i++) clock.BeginFrame(0.1);
        clock.Scale = 1;

        float before = Time.WrappedNow;
        clock.BeginFrame(1 / 60.0);
        Assert.That(Time.WrappedNow - before, Is.EqualTo(1 / 60f).Within(0.005f));
    }
}
