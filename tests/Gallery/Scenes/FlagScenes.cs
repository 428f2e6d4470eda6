using System.Numerics;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Gallery.Flags;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Texts;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery pictures of the flag editor, and of the tool with which moderators check flags.</summary>
internal static class FlagScenes
{
    private const double UntilFirstPage = 4, UntilSettled = 0.8;

    private static readonly StickerPositionData[] layout =
    [
        Put(StickerType.StickerRainbow, 0.22f, 0.25f, 0.27f, -10),
        Put(StickerType.StickerStar, 0.84f, 0.12f, 0.08f, 10),
        Put(StickerType.StickerStar, 0.93f, 0.25f, 0.08f, -14),
        Put(StickerType.StickerStar, 0.46f, 0.08f, 0.08f, 20),
        Put(StickerType.StickerCloud, 0.12f, 0.45f, 0.14f, 0),
        Put(StickerType.StickerCloud, 0.35f, 0.37f, 0.1f, 4),
        Put(StickerType.StickerUfo, 0.65f, 0.29f, 0.29f, 7),
        Put(StickerType.StickerHi, 0.89f, 0.42f, 0.1f, 6),
        Put(StickerType.StickerLightning, 0.92f, 0.66f, 0.11f, 14),
        Put(StickerType.StickerPineapple, 0.07f, 0.78f, 0.15f, -14),
        Put(StickerType.StickerHeart, 0.92f, 0.9f, 0.08f, 10),
        Put(StickerType.StickerShark, 0.27f, 0.77f, 0.25f, -20),
        Put(StickerType.StickerCat, 0.64f, 0.66f, 0.17f, -14),
    ];

    /// <summary>A flag with the maximum number of stickers.</summary>
    private static readonly StickerPositionData[] full = [.. Enumerable.Range(0, FlagPicture.MaxStickers).Select(static i =>
        Put((StickerType)(1 + i * 7 % 60), (i % 10 + 0.5f) / 10, (i / 10 + 0.5f) / 6, 0.1f + i * 5 % 7 * 0.02f, i * 37 % 60 - 30))];

    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("flags", BuildModeration, play: static stage => MenuScenes.Click(stage, static button => button.Object.Name == "Random")) { AsksServers = true },
        new("flags-next", BuildModeration, play: static stage => MenuScenes.Click(stage, static button => button.Object.Name == ">")),
        Show("flag-editor"),
        Show("flag-editor-german", language: LangType.De),
        Show("flag-editor-russian", language: LangType.Ru),
        Show("flag-editor-japanese", language: LangType.Ja),
        new("flag-editor-empty", static () => MenuScenes.Start(), UntilFirstPage, static stage => WardrobeScenes.Open(stage, "Sticker")),
        Show("flag-editor-carried", static stage => Carry(stage, new(0.3f, 0.5f))),
        Show("flag-editor-thrown", static stage => Carry(stage, new(0.5f, 1.2f))),
        Show("flag-editor-keys", static stage => Press(stage, KeyCode.Enter, KeyCode.Up, KeyCode.Enter, KeyCode.Right, KeyCode.Right)),
        Show("flag-editor-left", static stage =>
        {
            var tab = stage.Stage.FindAll<Button>().First(static button => button.Object.Name == "Hat");
            tab.Click();
            stage.Run(0.3);
        }),
        Show("flag-editor-full", full, moves: static frame => frame switch
        {
            // Every 60 frames, another sticker is picked up, dragged around the flag and dropped.
            _ when frame % 60 == 0 => [new InputEvent.MouseButton(0, true, Find(full[frame / 60 * 7].Position))],
            _ when frame % 60 == 59 => [new InputEvent.MouseButton(0, false, Find(Round(frame)))],
            _ => [new InputEvent.PointerMoved(Find(Round(frame)))],
        }),
    ];

    private static void BuildModeration()
    {
        EventSystem.Current.FocusMark = PaperControls.DrawFocus;
        new SceneObject(nameof(ServerCommunication)).Add<ServerCommunication>().Initialize();
        FlagModerationWidget.Build();
    }

    /// <summary>Returns a position on a circle around the centre of the flag. The flag's corners are (0, 0) and (1, 1).</summary>
    private static Vector2 Round(int frame) => new(0.5f + 0.42f * MathF.Cos(frame * 0.1f), 0.5f + 0.42f * MathF.Sin(frame * 0.1f));

    private static StickerPositionData Put(StickerType type, float x, float y, float radius, float angle) =>
        new((int)type, x, y, angle, default, default, radius);

    private static Entry Show(string name, Action<HeadlessStage>? then = null, LangType language = LangType.En) => Show(name, layout, then, language);

    private static Entry Show(
        string name,
        StickerPositionData[] flag,
        Action<HeadlessStage>? then = null,
        LangType language = LangType.En,
        Func<int, InputEvent[]>? moves = null) =>
        new(name, () => MenuScenes.Start(language), UntilFirstPage, stage =>
        {
            foreach (var sticker in flag) ProfileManager.Profile.CustomizationProfile.AddNewCustomization(CustomizeItemType.Sticker, sticker.Type);
            ProfileManager.SetFlag(flag);
            WardrobeScenes.Open(stage, "Sticker");

            var at = Find(flag[^1].Position);
            stage.Click(at, UntilSettled);
            then?.Invoke(stage);
        }) { Moves = moves };

    /// <summary>Converts a position on the flag to pixels on the screen.</summary>
    private static Vector2 Find(Vector2 at) => Stage.Current.FindAll<StickerEditorWindow>().First().ToPixels(at);

    /// <summary>Drags the last sticker to a position on the flag, and keeps the mouse button pressed.</summary>
    private static void Carry(HeadlessStage stage, Vector2 to)
    {
        var from = layout[^1].Position;
        stage.Carry(Find(from), Find(to));
    }

    /// <summary>Gives the selected sticker the keyboard focus, and presses keys one after another.</summary>
    private static void Press(HeadlessStage stage, params KeyCode[] keys)
    {
        stage.Stage.FindAll<StickerEditorWindow>().First().Selected!.Select();
        foreach (var key in keys)
        {
            stage.Press(key);
        }
    }
}
