using System.Numerics;

namespace Kelthorn.Engine.Tests;

/// <summary>Checks that a page still responds normally after thousands of frames of random input.</summary>
public sealed class RandomInputTest
{
    private const int FrameCount = 6000;
    private static readonly KeyCode[] keys =
    [
        KeyCode.Up, KeyCode.Down, KeyCode.Left, KeyCode.Right, KeyCode.Enter, KeyCode.Escape, KeyCode.Backspace, KeyCode.Delete, KeyCode.Home, KeyCode.End,
        KeyCode.LeftShift, KeyCode.LeftControl, KeyCode.A, KeyCode.C, KeyCode.V, KeyCode.X,
    ];

    [TestCase(1)]
    [TestCase(2)]
    [TestCase(3)]
    public void APageStillRespondsAfterRandomInput(int seed)
    {
        using var ui = new UiStage();                       // throws an exception if a callback fails
        int clicks = 0;
        var popup = BuildPage(ui, () => clicks++);

        var random = new Random(seed);
        var heldButtons = new HashSet<int>();
        for (int i = 0; i < FrameCount; i++)
        {
            if (random.Next(200) == 0) popup.SetActive(!popup.ActiveSelf);
            if (random.Next(300) == 0) ui.Stage.NotifyFocusChanged(false);
            if (random.Next(500) == 0) ui.Stage.Screen.Resize(random.Next(300, 2500), random.Next(300, 1500));
            if (random.Next(100) == 0) UiStage.Events.BlockPointer(random.Next(12));
            ui.Time.Frame(
                random.Next(1, 60) / 1000.0,
                [.. Enumerable.Range(0, random.Next(4)).Select(_ => CreateRandomEvent(random, ui.Stage.Screen.Size, heldButtons))]);
            if (i % 200 == 0) ui.Draw().Dispose();
        }

        ui.Stage.Screen.Resize(1920, 1080);
        popup.SetActive(false);
        ui.Time.Frame(0.1, [.. heldButtons.Select(b => new InputEvent.MouseButton(b, false, default)), .. keys.Select(k => new InputEvent.Key(k, false)),
            .. Enumerable.Range(7, 3).Select(id => new InputEvent.Finger(id, TouchPhase.Ended, default))]);
        ui.Time.Run(3);

        clicks = 0;
        ui.Click(150, 1000);
        var list = ui.Stage.FindAll<ScrollView>().First();
        list.VerticalNormalizedPosition = 1;
        ui.Drag(new(960, 400), new(960, 600), release: false);
        Assert.That(clicks, Is.EqualTo(1));
        Assert.That(list.Content.AnchoredPosition.Y, Is.GreaterThan(100));
        ui.Release(960, 600);

        var field = ui.Stage.FindAll<TextField>().First();
        ui.Click(960, 1000);
        field.Text = "";
        ui.Type("ok");
        Assert.That(field.Text, Is.EqualTo("ok"));
    }

    private static SceneObject BuildPage(UiStage ui, Action onClick)
    {
        var button = ui.AddButton("button", 150, 1000);
        button.Clicked += onClick;
        TextField.Create(ui.AddBox("name", 960, 1000, 500, 72), new TextStyle());

        var list = ScrollView.Create(ui.AddBox("list", 960, 500, 1200, 600));
        list.Content.Object.Add(new VerticalLayout { Stretches = true, Spacing = 10 });
        list.Content.Object.Add(new SizeFitter { FitsHeight = true });
        for (int i = 0; i < 12; i++)
        {
            var row = ui.AddBox($"row {i}", 0, 0, 100, 150, list.Content);
            var inner = ScrollView.Create(row, "inner", horizontal: true, vertical: false);
            inner.Content.Object.Add(new HorizontalLayout { Spacing = 10 });
            inner.Content.Object.Add(new SizeFitter { FitsWidth = true });
            for (int k = 0; k < 12; k++) ui.AddButton($"{i}.{k}", 0, 0, inner.Content, 150, 140).Clicked += onClick;
        }

        var popup = ui.AddBox("popup", 960, 540, 1920, 1080).Object;
        popup.Add<HitArea>();
        var card = ui.AddBox("card", 960, 540, 800, 500, popup.Rect);
        var animator = card.Object.Add<Animator>().On("Turn", new Clip().Turn(card, 0, 0.3f, from: 12).Scale(card, 1, 0.3f, from: 0));
        ui.AddButton("again", 400, 250, card).Clicked += () => animator.SetTrigger("Turn");
        ui.AddButton("close", 400, 100, card).Clicked += () => popup.SetActive(false);
        popup.SetActive(false);
        return popup;
    }

    private static InputEvent CreateRandomEvent(Random random, Vector2 screen, HashSet<int> heldButtons)
    {
        var position = new Vector2(random.NextSingle(), random.NextSingle()) * screen;
        int button = random.Next(10) == 0 ? random.Next(4) : 0;

        switch (random.Next(10))
        {
            case 0 or 1 or 2:
                if (!heldButtons.Remove(button)) heldButtons.Add(button);
                return new InputEvent.MouseButton(button, heldButtons.Contains(button), position);
            case 3:
                return new InputEvent.Wheel(new(random.Next(-2, 3), random.Next(-2, 3)));
            case 4:
                return new InputEvent.Key(keys[random.Next(keys.Length)], random.Next(2) == 0, random.Next(4) == 0);
            case 5:
                return new InputEvent.Text(new string((char)random.Next(32, 0x3000), random.Next(3)));
            case 6 or 7:
                return new InputEvent.Finger(random.Next(7, 10), (TouchPhase)random.Next(5), position);
            default:
                return new InputEvent.PointerMoved(position);
        }
    }
}
