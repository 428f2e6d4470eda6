using System.Numerics;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Gallery.Flags;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Texts;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the flag editor and the flag moderation tool.</summary>
internal static class FlagScenes
{
    private const double SecondsToHomePage = 4, SecondsToSettle = 0.8;

    private static readonly StickerPositionData[] sampleFlag =
    [
        CreateSticker(StickerType.StickerRainbow, 0.22f, 0.25f, 0.27f, -10),
        CreateSticker(StickerType.StickerStar, 0.84f, 0.12f, 0.08f, 10),
        CreateSticker(StickerType.StickerStar, 0.93f, 0.25f, 0.08f, -14),
        CreateSticker(StickerType.StickerStar, 0.46f, 0.08f, 0.08f, 20),
        CreateSticker(StickerType.StickerCloud, 0.12f, 0.45f, 0.14f, 0),
        CreateSticker(StickerType.StickerCloud, 0.35f, 0.37f, 0.1f, 4),
        CreateSticker(StickerType.StickerUfo, 0.65f, 0.29f, 0.29f, 7),
        CreateSticker(StickerType.StickerHi, 0.89f, 0.42f, 0.1f, 6),
        CreateSticker(StickerType.StickerLightning, 0.92f, 0.66f, 0.11f, 14),
        CreateSticker(StickerType.StickerPineapple, 0.07f, 0.78f, 0.15f, -14),
        CreateSticker(StickerType.StickerHeart, 0.92f, 0.9f, 0.08f, 10),
        CreateSticker(StickerType.StickerShark, 0.27f, 0.77f, 0.25f, -20),
        CreateSticker(StickerType.StickerCat, 0.64f, 0.66f, 0.17f, -14),
    ];

    /// <summary>A flag with the maximum number of stickers.</summary>
    private static readonly StickerPositionData[] fullFlag = [.. Enumerable.Range(0, FlagPicture.MaxStickers).Select(static i =>
        CreateSticker((StickerType)(1 + i * 7 % 60), (i % 10 + 0.5f) / 10, (i / 10 + 0.5f) / 6, 0.1f + i * 5 % 7 * 0.02f, i * 37 % 60 - 30))];

    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("flags", BuildModeration, play: static stage => MenuScenes.Click(stage, static button => button.Object.Name == "Random")) { UsesServers = true },
        new("flags-next", BuildModeration, play: static stage => MenuScenes.Click(stage, static button => button.Object.Name == ">")),
        Show("flag-editor"),
        Show("flag-editor-german", language: LangType.De),
        Show("flag-editor-russian", language: LangType.Ru),
        Show("flag-editor-japanese", language: LangType.Ja),
        new("flag-editor-empty", static () => MenuScenes.Start(), SecondsToHomePage, static stage => WardrobeScenes.Open(stage, "Sticker")),
        Show("flag-editor-carried", static stage => DragSticker(stage, new(0.3f, 0.5f))),
        Show("flag-editor-thrown", static stage => DragSticker(stage, new(0.5f, 1.2f))),
        Show("flag-editor-keys", static stage => Press(stage, KeyCode.Enter, KeyCode.Up, KeyCode.Enter, KeyCode.Right, KeyCode.Right)),
        Show("flag-editor-left", static stage =>
        {
            var tab = stage.Stage.FindAll<Button>().First(static button => button.Object.Name == "Hat");
            tab.Click();
            stage.Run(0.3);
        }),
        Show("flag-editor-full", fullFlag, moves: static frame => frame switch
        {
            // Every 60 frames, another sticker is picked up, dragged around the flag and dropped.
            _ when frame % 60 == 0 => [new InputEvent.MouseButton(0, true, ToPixels(fullFlag[frame / 60 * 7].Position))],
            _ when frame % 60 == 59 => [new InputEvent.MouseButton(0, false, ToPixels(GetCirclePosition(frame)))],
            _ => [new InputEvent.PointerMoved(ToPixels(GetCirclePosition(frame)))],
        }),
    ];

    private static void BuildModeration()
    {
        EventSystem.Current.FocusMark = PaperControls.DrawFocus;
        new SceneObject(nameof(ServerCommunication)).Add<ServerCommunication>().Initialize();
        FlagModerationWidget.Build();
    }

    /// <summary>
    /// Returns the mouse position for a frame index, on a circle around the flag's centre. The flag's corners are (0, 0) and (1, 1).
    /// </summary>
    private static Vector2 GetCirclePosition(int frame) => new(0.5f + 0.42f * MathF.Cos(frame * 0.1f), 0.5f + 0.42f * MathF.Sin(frame * 0.1f));

    private static StickerPositionData CreateSticker(StickerType type, float x, float y, float radius, float angle) =>
        new((int)type, x, y, angle, default, default, radius);

    private static Entry Show(string name, Action<HeadlessStage>? play = null, LangType language = LangType.En) => Show(name, sampleFlag, play, language);

    private static Entry Show(
        string name,
        StickerPositionData[] flag,
        Action<HeadlessStage>? play = null,
        LangType language = LangType.En,
        Func<int, InputEvent[]>? moves = null) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            foreach (var sticker in flag) ProfileManager.Profile.CustomizationProfile.AddNewCustomization(CustomizeItemType.Sticker, sticker.Type);
            ProfileManager.SetFlag(flag);
            WardrobeScenes.Open(stage, "Sticker");

            var at = ToPixels(flag[^1].Position);
            stage.Click(at, SecondsToSettle);
            play?.Invoke(stage);
        }) { MeasuredInput = moves };

    /// <summary>Converts flag coordinates, from (0, 0) to (1, 1), to a position on the screen, in pixels.</summary>
    private static Vector2 ToPixels(Vector2 position) => Stage.Current.FindAll<StickerEditorWindow>().First().ToPixels(position);

    /// <summary>Drags the sample flag's topmost sticker to a position in flag coordinates, without releasing the mouse button.</summary>
    private static void DragSticker(HeadlessStage stage, Vector2 to)
    {
        var from = sampleFlag[^1].Position;
        stage.DragAndHold(ToPixels(from), ToPixels(to));
    }

    /// <summary>Focuses the selected sticker and presses keys one after another.</summary>
    private static void Press(HeadlessStage stage, params KeyCode[] keys)
    {
        stage.Stage.FindAll<StickerEditorWindow>().First().Selected!.Select();
        foreach (var key in keys)
        {
            stage.Press(key);
        }
    }
}
