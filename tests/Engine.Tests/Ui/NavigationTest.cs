using System.Numerics;

namespace Kelthorn.Engine.Tests;

public sealed class NavigationTest
{
    private UiStage ui = null!;

    [SetUp]
    public void SetUp() => ui = new UiStage();

    [TearDown]
    public void TearDown() => ui.Dispose();

    private static string? Selected => UiStage.Events.Selected?.Name;

    [Test]
    public void ArrowKeysSelectTheNearestElementAndEnterPressesIt()
    {
        int clicks = 0;
        ui.AddButton("upper left", 400, 800);
        ui.AddButton("upper right", 900, 780).Clicked += () => clicks++;
        ui.AddButton("lower left", 420, 500);
        ui.AddButton("off", 900, 500).Interactable = false;
        ui.AddButton("lower right", 900, 200);

        List<string?> selections = [];
        foreach (var key in new[] { KeyCode.Down, KeyCode.Right, KeyCode.Down, KeyCode.Up, KeyCode.Left, KeyCode.Down, KeyCode.Down })
        {
            ui.PressKeys(key);
            selections.Add(Selected);
        }
        Assert.That(selections, Is.EqualTo(new[] { "upper left", "upper right", "lower right", "upper right", "upper left", "lower left", "lower right" }));

        ui.PressKeys(KeyCode.Up);
        ui.PressKeys(KeyCode.Enter);
        Assert.That(clicks, Is.EqualTo(1));
        Assert.That(UiStage.Events.ShowsFocus);

        ui.Click(100, 100);
        Assert.That((Selected, UiStage.Events.ShowsFocus), Is.EqualTo((default(string), false)));
    }

    [Test]
    public void APageCanChooseTheFirstElementAndItsNeighbours()
    {
        var (a, b, c) = (ui.AddButton("a", 300, 500), ui.AddButton("b", 600, 500), ui.AddButton("c", 900, 500));
        UiStage.Events.FirstSelected = b.Object;
        b.SetNeighbour(Vector2.UnitX, a);
        b.SetNeighbour(-Vector2.UnitX, null);

        ui.PressKeys(KeyCode.Right);
        ui.PressKeys(KeyCode.Left);
        Assert.That(Selected, Is.EqualTo("b"));
        ui.PressKeys(KeyCode.Right);
        Assert.That(Selected, Is.EqualTo("a"));

        c.Select();
        c.Object.SetActive(false);
        ui.PressKeys(KeyCode.Right);
        Assert.That(Selected, Is.EqualTo("b"), "an inactive element is no longer selected");
    }

    [Test]
    public void ElementsBehindAPopupCannotBeSelected()
    {
        ui.AddButton("page", 960, 800);
        ui.AddButton("beyond the edge", 2100, 540);
        var popup = ui.AddBox("popup", 960, 540, 1920, 1080);
        popup.Object.Add<HitArea>();
        ui.AddButton("left", 500, 540, popup);
        ui.AddButton("right", 900, 540, popup);

        ui.PressKeys(KeyCode.Up);
        ui.PressKeys(KeyCode.Up);
        Assert.That(Selected, Is.EqualTo("left"));
        ui.PressKeys(KeyCode.Right);
        ui.PressKeys(KeyCode.Right);
        Assert.That(Selected, Is.EqualTo("right"));
    }

    [Test]
    public void AListScrollsToTheSelectedElement()
    {
        var list = ScrollView.Create(ui.AddBox("frame", 960, 540, 1000, 600));
        list.Content.Object.Add<VerticalLayout>();
        list.Content.Object.Add(new SizeFitter { FitsHeight = true });
        for (int i = 0; i < 10; i++) ui.AddButton($"{i}", 0, 0, list.Content, 200, 200);
        ui.Time.Frame();

        for (int i = 0; i < 6; i++)
        {
            ui.PressKeys(KeyCode.Down);
            ui.Time.Run(0.6);
        }
        Assert.That(Selected, Is.EqualTo("5"));
        Assert.That(list.Content.AnchoredPosition.Y, Is.EqualTo(6 * 200 + 20 - 600).Within(1));
    }

    [Test]
    public void HeldArrowKeysRepeat()
    {
        for (int i = 0; i < 8; i++) ui.AddButton($"{i}", 150 + 220 * i, 500);
        ui.Time.Run(0.3, new InputEvent.Key(KeyCode.Right, true));
        Assert.That(Selected, Is.EqualTo("0"));
        ui.Time.Run(0.35);
        Assert.That(Selected, Is.EqualTo("3"));
    }
}
