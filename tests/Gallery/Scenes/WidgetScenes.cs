using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.Gallery.Scenes;

/// <summary>What pages are built of, alive and in all its states.</summary>
internal static class WidgetScenes
{
    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("widgets", Widgets, seconds: 1.5, play: PressThirdColumn),
        new("pictures", Pictures),
        new("long-list", LongListOfItems, play: ThrowTheList),
    ];

    private const double Tick = 0.02;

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

    /// <summary>Everything but items, of which there is a sheet.</summary>
    private static void Pictures()
    {
        GamePictures.Register();
        var page = Ground();
        var grid = new SceneObject("Grid", page).Rect.Stretch(20, 20, 20, 20);
        grid.Object.Add(new GridLayout { CellSize = new(96, 96), Spacing = new(8, 8) });
        string[] names =
        [
            .. Names<ResourceType>("Resources"), .. Names<ArrowheadType>("Arrows").SkipLast(1), .. Names<ChestType>("Chests"), .. Names<GiftType>("Gifts"),
            .. Names<UpgradeItemType>("Upgrades"), .. Names<StatsUpgradeType>("Stats"), .. Names<QuestType>("Quests").SkipLast(1), .. Names<CustomizeItemType>("Kinds"),
            .. Names<World>("Maps"), "Arenas/Training", "Arenas/TwoPlayers", "Arenas/ByCode", .. Enumerable.Range(1, 8).Select(static i => $"Arenas/{i}"),
            "Shop/Lot", .. Enumerable.Range(1, 4).SelectMany(static i => new[] { $"Shop/Coins{i}", $"Shop/Gems{i}" }), "Calendar/Background",
            "Items/HatWizard", "Items/NoHat", "Items/GlassesRoundGold", "Items/Beard10", "Items/BowDragon", "Items/StickerStar", $"Items/{Items.Emoji[3].Name}", "Items/PhraseJoy1",
        ];
        foreach (string name in names) new SceneObject(name, grid).Add(new Image { Sprite = Sprites.Get(name) });

        static IEnumerable<string> Names<T>(string folder) where T : struct, Enum => Enum.GetNames<T>().Select(name => $"{folder}/{name}");
    }

    /// <summary>It opens when the page behind it has come, as lists do: "frames long-list" tells what that costs.</summary>
    private static void LongListOfItems()
    {
        GamePictures.Register();
        var page = Ground();
        page.Object.Tween(0, 1, 0.5f, static _ => { }, onEnd: () => OpenList(page));
    }

    /// <summary>All that can be worn or stuck on, and some of it again to make three hundred.</summary>
    private static void OpenList(RectTransform page)
    {
        var card = make.Card(page, round: 28, show: 10).Stretch(120, 80, 120, 60);
        string[] names = [.. Items.All.Values.Where(static item => item.Kind != ItemKind.Prop).Select(static item => item.Name)];
        var frame = new SceneObject("Frame", card).Rect.Stretch(16, 16, 16, 16);
        var list = LongList.Build(frame, new(150, 204), new(22, 14), MakeCell);
        list.Count = 300;

        Action<int> MakeCell(RectTransform cell)
        {
            var slot = make.Slot(cell, lit: true);
            slot.Rect.Place(0, 12, 150, 150);
            var picture = new SceneObject("Picture", slot.Inside).Add(new Image { IsTarget = false });
            picture.Rect.Stretch(12, 12, 12, 12);
            var name = make.Text(cell, "", 22, align: SKTextAlign.Center);
            name.Wraps = false;
            name.Rect.Place(0, 170, 150, 30);
            slot.Clicked += () => slot.IsChosen = !slot.IsChosen;
            return i =>
            {
                var item = Items.All[names[i % names.Length]];
                (slot.Rarity, slot.IsLocked, slot.IsChosen) = (item.Rarity, i % 7 == 6, false);
                picture.Sprite = Sprites.Get($"Items/{item.Name}");
                name.Text = Say(item.Name);
            };
        }
    }

    private static void ThrowTheList(HeadlessStage stage)
    {
        const float x = 700, from = 300, to = 620;
        stage.Frame(Tick, new InputEvent.MouseButton(0, true, new(x, from)));
        for (float y = from; y <= to; y += 40) stage.Frame(Tick, new InputEvent.PointerMoved(new(x, y)));
        stage.Run(0.4, new InputEvent.MouseButton(0, false, new(x, to)));
    }

    private static void Widgets()
    {
        GamePictures.Register();
        new SceneObject("Time").Add<TimeManager>();
        var page = Ground();
        Buttons(page, 60, 36);
        Slots(page, 60, 740);
        Values(page, 1060, 36);
        Game(page, 1060, 624);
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

    /// <summary>A finger for each button.</summary>
    private static void PressThirdColumn(HeadlessStage stage)
    {
        var pressed = stage.Stage.FindAll<Posed>().Where(static posed => posed.State == ControlState.Pressed);
        var fingers = pressed.Select(static (posed, i) => new InputEvent.Finger(i + 1, TouchPhase.Began, Canvas.ToPixels(posed.Transform.ToWorld(new(posed.Object.Rect.Rect.Center, 0)))));
        stage.Run(0.3, [.. fingers]);
    }

    private static void Slots(RectTransform page, float x, float y)
    {
        Head(page, "Slots", x, y);
        for (int i = 0; i < 7; i++)
        {
            var slot = make.Slot(page, i % 4);
            slot.Rect.Place(x + i * 136, y + 70, 124, 124);
            make.Icon(slot.Inside, Icon.Bow).Rect.Stretch(26, 26, 26, 26);
            (slot.IsChosen, slot.IsLocked) = (i == 4, i == 5);
            if (i == 6) make.Badge(slot.Rect, "×12");
            if (i == 1) make.Badge(slot.Rect, "2", news: true);
        }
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

    /// <summary>Those that know the game's resources, times and rarities.</summary>
    private static void Game(RectTransform page, float x, float y)
    {
        var pages = new PageMaker(make.World);
        var purse = new SceneObject("Purse", page);
        purse.Rect.Place(x, y, 800, ResourceCounter.Height);
        purse.Add(new HorizontalLayout { Spacing = 18 });
        foreach (var (resource, amount) in new[] { (ResourceType.TokenBP, 12), (ResourceType.Dust, 1280), (ResourceType.Gems, 346), (ResourceType.Coins, 24150) })
            ResourceCounter.Build(pages, purse.Rect, resource).CountTo(amount, 0.8f);
        var tabs = TabSwitch.Build(pages, page);
        tabs.Object.Rect.Place(x, y + 92, 500, 72);
        tabs.SetupDynamicButton(3, i => tabs.SelectTab(i));
        for (int i = 0; i < 3; i++) tabs.SetTabText(i, Say($"lbl_battlepass_info_{i + 1}"));
        tabs.SetTabImmediately(1);
        var clock = make.Tagged(page, Icon.Clock, "", color: make.World.Tone(0));
        clock.Rect.Parent!.Object.Rect.Place(x + 560, y + 108, 0, 0);
        clock.Object.Add<UITimerCounter>().StartTimer(new(1, 5, 3));

        var bar = make.Bar(page, Rarity.Colors[2]);
        Place(bar, x, y + 204, 760, 20);
        bar.Object.Add<UIProgressWidth>().AnimateToAmount(0.6f, 1);
        for (int i = 0; i < 3; i++)
        {
            var goal = UIStateToggle.Build(pages, bar.Rect);
            goal.SetRarityColor((RarityType)(i + 1));
            goal.SetText($"{(i + 1) * 10}");
            goal.SetState((GoalState)(2 - i));
            goal.Object.Rect.Anchor((i + 1) / 3f, 0.5f);
        }
        for (int i = 0; i < 4; i++) make.RarityStrip(page, i, Say($"rarity_{(RarityType)i}")).Place(x + i % 2 * 400, y + 266 + i / 2 * 86, 384, 72);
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
