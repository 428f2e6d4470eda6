namespace Kelthorn.Engine.Tests;

public sealed class ControlTest
{
    private UiStage ui = null!;

    [SetUp]
    public void SetUp() => ui = new UiStage();

    [TearDown]
    public void TearDown() => ui.Dispose();

    [Test]
    public void ASliderFollowsThePointerAndItsPartsFollowIt()
    {
        var rect = ui.Box("slider", 960, 540, 400, 40);
        rect.Object.Add<HitArea>();
        var fill = new SceneObject("fill", rect).Rect.Stretch();
        var slider = rect.Object.Add(new Slider { Max = 10, WholeNumbers = true, Fill = fill });
        List<float> told = [];
        slider.ValueChanged += told.Add;

        ui.Drag(new(760 + 125, 540), new(3000, 900), steps: 1);
        Assert.That(told, Is.EqualTo(new[] { 3f, 10 }));
        slider.Value = 5.4f;
        Assert.That((slider.Value, fill.Width), Is.EqualTo((5f, 200f)));
        slider.Select();
        ui.Key(KeyCode.Left);
        Assert.That(slider.Value, Is.EqualTo(4));
    }

    [Test]
    public void OfAGroupOneToggleIsOn()
    {
        var group = new SceneObject("group", ui.Canvas.Rect).Add<ToggleGroup>();
        var toggles = Enumerable.Range(0, 3).Select(i =>
        {
            var rect = ui.Box($"{i}", 200 + 200 * i, 500, 100, 100);
            rect.Object.Add<Image>();
            return rect.Object.Add(new Toggle { Group = group });
        }).ToArray();
        List<string> told = [];
        foreach (var toggle in toggles) toggle.ValueChanged += on => told.Add($"{toggle.Name} {on}");

        ui.Click(400, 500);
        ui.Click(600, 500);
        ui.Click(600, 500);
        Assert.That(group.Active, Is.SameAs(toggles[2]));
        Assert.That(told, Is.EqualTo(new[] { "1 True", "1 False", "2 True" }));
        group.AllowsAllOff = true;
        ui.Click(600, 500);
        Assert.That(group.Active, Is.Null);
    }

    [Test]
    public void AButtonCanBeSwitchedOffAndPressedByCode()
    {
        int clicks = 0;
        var button = ui.Button("button", 500, 500);
        button.Clicked += () => clicks++;
        button.Interactable = false;
        ui.Click(500, 500);
        button.Click();
        ui.Press(500, 500, button: 1);
        ui.Release(500, 500, button: 1);
        Assert.That(clicks, Is.EqualTo(1));
    }
}
