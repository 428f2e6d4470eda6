using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Services;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.Gallery.Scenes;

/// <summary>What pages are built of, alive and in all its states.</summary>
internal static class WidgetScenes
{
    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("widgets", Widgets, seconds: 1.5),
    ];

    private static readonly PaperControls make = new(PaperWorld.Camp);

    /// <summary>Dark paper to put things on; texts are in the language of this machine.</summary>
    private static RectTransform Ground()
    {
        new SceneObject("Texts").Add<Localization>().LoadLanguage(Localization.LastLanguage);
        EventSystem.Current.FocusMark = PaperControls.DrawFocus;
        return make.Paint(Canvas.Create().Rect, "Ground", static (p, _) =>
        {
            p.Canvas.Clear(p.World.Tone(7));
            p.Grain();
        }).Rect.Stretch();
    }

    private static string Say(string key) => Localization.Get(key);

    private static void Head(RectTransform page, string text, float x, float y)
    {
        var label = make.Text(page, text, 28, make.World.Tone(0));
        label.Rect.Place(x, y, 600, 36);
    }

    private static void Widgets()
    {
        var page = Ground();
        Buttons(page, 60, 40);
        Slots(page, 60, 700);
        Values(page, 1060, 40);
    }

    private static void Buttons(RectTransform page, float x, float y)
    {
        Head(page, "Buttons", x, y);
        for (int i = 0; i < 4; i++)
        {
            float left = x + i * 238;
            Button[] all =
            [
                make.Button(page, Say("lbl_play"), gold: true, size: 40), make.Button(page, Say("lbl_take")), make.Button(page, Say("lbl_buy")),
                make.QuietButton(page, Say("lbl_watch"), Icon.Video), make.Button(page, icon: Icon.Gear), make.Button(page, "4:10", Icon.Clock),
                make.Door(page, Icon.Shop, Say("lbl_shop")),
            ];
            make.AddPrice(all[2], Icon.Gem, 120);
            SKRect[] places =
            [
                new(0, 50, 218, 146), new(0, 170, 218, 242), new(0, 264, 218, 336), new(0, 358, 218, 430), new(0, 452, 72, 524), new(86, 452, 218, 524),
                new(14, 548, 106, 640),
            ];
            for (int n = 0; n < all.Length; n++)
            {
                var place = places[n];
                place.Offset(left, y);
                all[n].Rect.Place(place);
                Pose(all[n], (ControlState)i);
            }
        }
    }

    /// <summary>As if the pointer were there; the real one ends it.</summary>
    private static void Pose(Button button, ControlState state) => button.Object.Add(new Posed { Button = button, State = state });

    private static void Slots(RectTransform page, float x, float y)
    {
        Head(page, "Slots", x, y);
        for (int i = 0; i < 7; i++)
        {
            var slot = make.Slot(page, i % 4);
            slot.Rect.Place(x + i * 136, y + 66, 124, 124);
            make.Icon(slot.Inside, Icon.Bow).Rect.Stretch(26, 26, 26, 26);
            (slot.IsChosen, slot.IsLocked) = (i == 4, i == 5);
            if (i == 6) make.Badge(slot.Rect, "×12");
            if (i == 1) make.Badge(slot.Rect, "2", news: true);
        }
        for (int i = 0; i < 4; i++)
            make.RarityStrip(page, i, Say($"rarity_{(Rewards.RarityType)i}")).Place(x + i * 238, y + 230, 222, 72);
    }

    private static void Values(RectTransform page, float x, float y)
    {
        Head(page, "Values", x, y);
        float[] parts = [0, 0.03f, 0.45f, 1];
        for (int i = 0; i < parts.Length; i++)
        {
            float left = x + i * 204;
            Place(make.Bar(page, Team.You.Color, parts[i]), left, y + 54, 190, 32);
            var counted = make.Bar(page, parts[i] < 1 ? Rarity.Colors[1] : Style.Gold, parts[i]);
            counted.Text = $"{parts[i] * 50:0} / 50";
            Place(counted, left, y + 106, 190, 44);
            make.Slider(page, parts[i]).Rect.Place(left, y + 160, 190, 72);
        }
        var gained = make.Bar(page, part: 0.62f);
        gained.FormerPart = 0.38f;
        Place(gained, x, y + 250, 394, 32);
        Place(make.Bar(page, part: 0.4f), x + 408, y + 256, 394, 18);

        var card = make.Card(page).Place(x, y + 310, 800, 130);
        make.Switch(card, true).Rect.Place(30, 33, 128, 64);
        make.Switch(card).Rect.Place(176, 33, 128, 64);
        make.Tagged(card, Icon.Coin, "+180", 40).Rect.Parent!.Object.Rect.Anchor(1, 0.5f).AnchoredPosition = new(-110, 0);
        make.Field(page, Say("lbl_name_title"), limit: 12).Rect.Parent!.Object.Rect.Place(x, y + 470, 800, 96);
    }

    private static void Place(PaperBar bar, float x, float y, float width, float height) => bar.Rect.Parent!.Object.Rect.Place(x, y, width, height);

    /// <summary>Holds a button in a state until the pointer comes.</summary>
    private sealed class Posed : Component
    {
        public required Button Button { get; init; }

        public required ControlState State { get; init; }

        protected override void OnStarted()
        {
            if (State == ControlState.Off) Button.Interactable = false;
            if (State is ControlState.Hover or ControlState.Pressed) Button.OnPointerEnter(null!);
        }
    }
}
