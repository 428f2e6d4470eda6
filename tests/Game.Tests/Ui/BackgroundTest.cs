using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.Tests;

public sealed class BackgroundTest
{
    [Test]
    public void TheBlurredBackgroundFitsAResizedWindow()
    {
        using var game = new StartedGame();
        var background = UIBackground.I;
        background.SetBackground(BackgroundKind.Shop);
        background.SetBlurred(true, offset: 200);
        game.Stage.Run(1);
        game.Stage.Stage.Screen.Resize(1000, 1000);
        game.Stage.Run(1);
        byte[] resizedPicture = Capture();

        background.SetBlurred(false);
        background.SetBlurred(true, offset: 200);
        game.Stage.Run(1);
        Assert.That(resizedPicture, Is.EqualTo(Capture()));

        byte[] Capture()
        {
            using var picture = game.Stage.Stage.Renderer.Snapshot(0.1f, includesLayer: layer => layer == background.Object.Get<Canvas>());
            using var file = picture.Encode();
            return file.ToArray();
        }
    }
}
