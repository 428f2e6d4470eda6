using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the quiver page, where the player chooses the arrows for battles.</summary>
internal static class QuiverScenes
{
    private const double SecondsToHomePage = 4, SecondsToSettle = 1.5;

    private static readonly (ArrowheadType Type, int Level)[] ownedArrows =
    [
        (ArrowheadType.Fire, 6), (ArrowheadType.Ice, 4), (ArrowheadType.Cluster, 5), (ArrowheadType.Bomb, 3), (ArrowheadType.Tesla, 2), (ArrowheadType.Arc, 1),
        (ArrowheadType.Sword, 3), (ArrowheadType.Shard, 2), (ArrowheadType.Acid, 1), (ArrowheadType.Laser, 1),
    ];

    public static readonly IReadOnlyList<Entry> Entries =
    [
        Show("quiver-calm"),
        Show("quiver", static stage => DragArrow(stage, "Tesla")),
        Show("quiver-german", null, LangType.De),
        Show("quiver-russian", null, LangType.Ru),
        Show("quiver-japanese", null, LangType.Ja),
        Show("quiver-russian-carried", static stage => DragArrow(stage, "Bomb"), LangType.Ru),
        Show("quiver-over", static stage =>
        {
            DragArrow(stage, "Tesla", new(-150, 60));
            stage.Run(0.3);
        }),
        Show(
            "quiver-chance",
            static stage => MenuScenes.Click(stage, static button => button is { Object.Name: "Place", Interactable: true, Rect.LocalAngle: < -20 })),
        Show("quiver-info", static stage => MenuScenes.Click(stage, static button => button.Object.Name == "Info")),
        Show("quiver-keys", static stage =>
        {
            foreach (var key in new[] { KeyCode.Right, KeyCode.Down, KeyCode.Left, KeyCode.Left })
            {
                stage.Press(key, 0.2);
            }
        }),
    ];

    /// <summary>Gives the player ten types of arrows, and puts four of them into the quiver.</summary>
    public static void FillQuiver()
    {
        var profile = ProfileManager.Profile;
        foreach (var (type, _) in profile.ArrowLevels.ToArray()) profile.ArrowLevels[type] = 0;
        foreach (var (type, level) in ownedArrows) profile.ArrowLevels[type] = level;
        profile.QuiverSlots =
        [
            new(ArrowheadType.Fire, QuiverSlotType.Normal), new(ArrowheadType.Ice, QuiverSlotType.Normal), new(ArrowheadType.Sword, QuiverSlotType.Rare),
            new(ArrowheadType.Laser, QuiverSlotType.Epic),
        ];
    }

    private static Entry Show(string name, Action<HeadlessStage>? play = null, LangType language = LangType.En) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            FillQuiver();
            UiController.ChangeScreen(QuiverScreen.PageName);
            stage.Run(SecondsToSettle);
            play?.Invoke(stage);
        });

    /// <summary>Drags an arrow's card towards the quiver, without releasing the mouse button.</summary>
    /// <param name="stage">The stage, with the quiver page open.</param>
    /// <param name="arrow">Name of the arrow type.</param>
    /// <param name="target">
    /// Position of the held arrow, in canvas units from the centre of the screen. Pass null for a position beside the quiver.
    /// </param>
    private static void DragArrow(HeadlessStage stage, string arrow, Vector2? target = null)
    {
        var card = stage.Stage.FindAll<Button>().First(button => button.Object.Name == arrow).Rect;
        var from = Canvas.CenterOf(card);
        var to = stage.Stage.Screen.Size / 2 + (target ?? new(132, 222)) * Canvas.PixelsPerUnit;
        stage.DragAndHold(from, to);
    }
}
