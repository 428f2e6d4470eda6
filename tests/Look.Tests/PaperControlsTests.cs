using Kelthorn.Engine;

namespace Kelthorn.Look.Tests;

public sealed class PaperControlsTests
{
    [Test]
    public void AFunctionThatDrawsAStateMustBeStatic()
    {
        var button = new Button();
        var make = new PaperControls(PaperWorld.Camp);
        Assert.That(
            () => make.Paint(
                null!, "Tab", () => button.State,
                (p, _, _) => p.Fill(CardParts.GetButtonColor(p, button.State, isGold: false), Shape.Disc(default, 1))),
            Throws.ArgumentException);
    }
}
