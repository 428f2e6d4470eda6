namespace Kelthorn.Engine.Tests;

public sealed class ControlTest
{
    private UiStage ui = null!;

    [SetUp]
    public void SetUp() => ui = new UiStage();

    [TearDown]
    public void TearDown() => ui.Dispose();

    [Test]
    public void OnlyOneToggleOfAGroupIsOn()
    {
        var group = new SceneObject("group", ui.Canvas.Rect).Add<ToggleGroup>();
        var toggles = Enumerable.Range(0, 3).Select(i =>
        {
            var rect = ui.AddBox($"{i}", 200 + 200 * i, 500, 100, 100);
            rect.Object.Add<Image>();
            return rect.Object.Add(new Toggle { Group = group });
        }).ToArray();
        List<string> changes = [];
        foreach (var toggle in toggles) toggle.ValueChanged += on => changes.Add($"{toggle.Name} {on}");

        ui.Click(400, 500);
        ui.Click(600, 500);
        ui.Click(600, 500);
        Assert.That(group.Active, Is.SameAs(toggles[2]));
        Assert.That(changes, Is.EqualTo(new[] { "1 True", "1 False", "2 True" }));

        group.AllowsAllOff = true;
        ui.Click(600, 500);
        Assert.That(group.Active, Is.Null);
    }

    [Test]
    public void ADisabledButtonCanOnlyBeClickedByCode()
    {
        int clicks = 0;
        var button = ui.AddButton("button", 500, 500);
        button.Clicked += () => clicks++;

        button.Interactable = false;
        ui.Click(500, 500);
        button.Click();
        ui.Press(500, 500, button: 1);
        ui.Release(500, 500, button: 1);
        Assert.That(clicks, Is.EqualTo(1));
    }
}
