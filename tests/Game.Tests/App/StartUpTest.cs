using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Tests;

public class StartUpTest
{
    [Test]
    public void TheGameComesToItsFirstPage()
    {
        using var headless = new HeadlessStage();
        var game = new GameApplication();
        game.Start();
        Assert.That(headless.RunUntil(() => game.IsFirstPageShown, atMost: 5));
        Assert.That(headless.Stage.Scenes.Active.Name, Is.EqualTo("Start"));
    }
}
