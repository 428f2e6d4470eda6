/*
 * Builds pages of basic controls from code and plays input on some of them, so that each gallery
 * entry shows the controls in a given state. An entry pairs a method that builds the scene with an
 * optional one that feeds input events to the finished stage, frame by frame. The building methods
 * start from CreatePage, which supplies the canvas, the focus mark and the background, and place
 * their controls on the rectangle it returns. The input methods use fixed screen positions, so
 * they depend on the sizes and insets chosen by the matching building method.
 */
using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the basic controls: buttons, lists, text fields and layouts.</summary>
internal static class CanvasScenes
{
    /// <summary>Duration of a simulated frame, in seconds.</summary>
    private const double FrameLength = 0.02;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("canvas-buttons", Buttons, play: SelectOneAndPointAtTheNext),
        new("canvas-list", List, play: FlingList),
        new("canvas-field", Field, play: TypeAName),
        new("canvas-layout", Layout),
    ];

    private static readonly PaperControls make = new(PaperWorld.Camp);

    private static void SelectOneAndPointAtTheNext(HeadlessStage stage)
    {
        // The key goes down in a frame of its own and comes up in the next step together with the
        // pointer's move, so the picture follows both a keyboard selection and a hover at (720,
        // 880).
        stage.Frame(FrameLength, new InputEvent.Key(KeyCode.Right, true));
        stage.Run(0.2, new InputEvent.Key(KeyCode.Right, false), new InputEvent.PointerMoved(new(720, 880)));
    }

    private static void FlingList(HeadlessStage stage)
    {
        // The drag covers 320 units in steps of 40, one per frame of 0.02 s, which is 2000 units
        // per second. The list is released at that speed, and the picture is taken 0.2 s later.
        // Larger steps would make a faster fling.
        const float x = 700, from = 300, to = 620;
        stage.Frame(FrameLength, new InputEvent.MouseButton(0, true, new(x, from)));
        for (float y = from; y <= to; y += 40) stage.Frame(FrameLength, new InputEvent.PointerMoved(new(x, y)));
        stage.Run(0.2, new InputEvent.MouseButton(0, false, new(x, to)));
    }

    private static void TypeAName(HeadlessStage stage)
    {
        var at = new Vector2(900, 600);
        // Press and release share a frame and a position, which makes a click. The text follows
        // one frame later because the field has to be selected before it can receive it. The point
        // must lie inside the field that the Field method lays out.
        stage.Frame(FrameLength, new InputEvent.MouseButton(0, true, at), new InputEvent.MouseButton(0, false, at));
        stage.Frame(FrameLength, new InputEvent.Text("Marrow"));
    }

    /// <summary>
    /// Returns the stretched background, not the canvas, so whatever a scene adds becomes a child
    /// of the background and keeps its insets relative to the full page.
    /// </summary>
    private static RectTransform CreatePage()
    {
        var canvas = Canvas.Create();
        EventSystem.Current.FocusMark = PaperControls.DrawFocus;
        var background = new SceneObject("Ground", canvas.Rect).Add(new Image { Color = make.World.Tone(7) });
        return background.Rect.Stretch();
    }

    private static void Buttons()
    {
        var page = CreatePage();

        var grid = new SceneObject("Grid", page).Rect.Stretch(200, 150, 200, 150);
        // Nine buttons in four columns give rows of 4, 4 and 1. The cell size is fixed, so the
        // long German caption has to cope with a width of 330.
        grid.Object.Add(new GridLayout { CellSize = new(330, 88), Spacing = new(70, 90), Columns = 4 });
        make.Button(grid, "Rest");
        make.Button(grid, "Under the mouse");
        make.Button(grid, "Off").Interactable = false;
        make.Button(grid, "The next step", gold: true);
        make.Button(grid, "With an icon", Icon.Gear);
        make.Button(grid, "24 150", Icon.Coin, gold: true);
        make.Button(grid, "Ein Text, der viel länger ist als sein Knopf");
        make.Button(grid, "Музыка", Icon.Music);
        make.Button(grid, icon: Icon.Cross);
    }

    private static void List()
    {
        var page = CreatePage();
        var frame = new SceneObject("Frame", page).Rect.Stretch(190, 120, 190, 120);
        var list = ScrollView.Create(frame);
        list.Content.Object.Add(new GridLayout { CellSize = new(348, 190), Spacing = new(34, 36), Padding = Padding.All(18), Columns = 4 });
        // The content takes its height from the grid: 60 cards in 4 columns are 15 rows, so 15 *
        // 190 + 14 * 36 + 2 * 18 = 3390 units. That height is what gives the list something to
        // scroll.
        list.Content.Object.Add(new SizeFitter { FitsHeight = true });
        for (int i = 1; i <= 60; i++)
        {
            var card = make.Card(list.Content);
            // The remainder cycles through the icon values 0 to 11, so card 12 starts again at 0.
            // In a cell of 348 by 190, the insets leave the icon a square of 100 by 100.
            make.Icon(card, (Icon)(i % 12)).Rect.Stretch(20, 60, 228, 30);
            make.Text(card, $"Card {i}", 28).Rect.Stretch(130, 90, 20, 30);
            make.Button(card, "Take", gold: i % 5 == 0).Rect.Stretch(130, 22, 24, 108);
        }
    }

    private static void Field()
    {
        var card = make.Card(CreatePage(), cornerRadius: 28, stripHeight: 10);
        card.SizeDelta = new(720, 400);
        make.Text(card, "What is your name?", 40).Rect.Stretch(40, 300, 40, 30);
        // The object to be placed is the parent of the one that Field returns, so the insets are
        // set one level up.
        make.Field(card, "Your name", maxLength: 12).Object.Transform.Parent!.Object.Rect.Stretch(48, 182, 48, 122);
        make.Button(card, "That's me", gold: true, size: 40).Rect.Stretch(48, 44, 48, 264);
    }

    private static void Layout()
    {
        var card = make.Card(CreatePage(), cornerRadius: 28, stripHeight: 10);
        card.SizeDelta = new(960, 100);
        card.Object.Add(new VerticalLayout { Padding = new(40, 30, 40, 40), Spacing = 24, Stretches = true });

        // Replaces the height of 100 set above with the height of the content, so only the width
        // of 960 lasts.
        card.Object.Add(new SizeFitter { FitsHeight = true });

        make.Text(card, "Settings", 40);
        foreach (var (icon, name, isOn) in new[] { (Icon.Music, "Music", true), (Icon.Sound, "Sound", true), (Icon.Bell, "Notifications", false) })
        {
            var row = Row(card, icon, name);
            make.Switch(row, isOn);
        }
        make.Button(Row(card, Icon.Globe, "Language"), "Русский").Rect.SizeDelta = new(300, 72);
        make.Text(
            card, "This card is as high as what stands in it: a longer sentence makes it grow, and everything below moves down.", 23, heavy: false);
    }

    private static RectTransform Row(RectTransform parent, Icon icon, string name)
    {
        var row = new SceneObject(name, parent).Rect;
        row.Object.Add(new HorizontalLayout { Spacing = 26, Alignment = new(0, 0.5f) });
        make.Icon(row, icon).Rect.SizeDelta = new(48);
        // The caption is the only part of the row with a flexible width, so it takes up the spare
        // space and pushes whatever the caller adds next to the right end.
        make.Text(row, name).Object.Add(new LayoutElement { FlexWeight = 1 });
        return row;
    }
}
