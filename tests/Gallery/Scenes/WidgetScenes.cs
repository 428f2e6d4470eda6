using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the game's UI controls in all their states.</summary>
internal static class WidgetScenes
{
    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("widgets", Widgets, seconds: 1.5, play: PressThirdColumn),
        new("tooltip", Tooltips),
        new("flying-icons", FlyingIcons, seconds: 1.9),
        new("carousel", Carousel, seconds: 1.6),
        new("roulette", Roulette, play: FlingRow),
        new("pictures", Pictures),
        new("reward-cards", RewardCards),
        new("long-list", LongListOfItems, play: FlingList),
    ];

    /// <summary>Duration of a simulated frame, in seconds.</summary>
    private const double FrameLength = 0.02;

    private static readonly PaperControls make = new(PaperWorld.Camp);

    /// <summary>Creates a page with a dark background, and loads the texts in the language last used on this device.</summary>
    private static RectTransform CreatePage()
    {
        new SceneObject("Texts").Add<Localization>().LoadLanguage(Localization.LastLanguage);
        EventSystem.Current.FocusMark = PaperControls.DrawFocus;
        return make.Paint(Canvas.Create().Rect, "Ground", static (p, _) =>
        {
            p.Canvas.Clear(p.World.Tone(7));
            p.Grain();
        }).Rect.Stretch();
    }

    private static string GetText(string key) => Localization.Get(key);

    private static void AddHeading(RectTransform page, string text, float x, float y)
    {
        var label = make.Text(page, text, 28, make.World.Tone(0));
        label.Rect.Place(x, y, 600, 36);
    }

    /// <summary>Shows the game's sprites, with only a few examples of items. Other gallery entries show all items.</summary>
    private static void Pictures()
    {
        GamePictures.Register();
        var page = CreatePage();
        var grid = new SceneObject("Grid", page).Rect.Stretch(20, 20, 20, 20);
        grid.Object.Add(new GridLayout { CellSize = new(96, 96), Spacing = new(8, 8) });
        string[] names =
        [
            .. Names<ResourceType>("Resources"),
            .. Names<ArrowheadType>("Arrows").SkipLast(1),
            .. Names<ChestType>("Chests"),
            .. Names<GiftType>("Gifts"),
            .. Names<UpgradeItemType>("Upgrades"),
            .. Names<StatsUpgradeType>("Stats"),
            .. Names<QuestType>("Quests").SkipLast(1),
            .. Names<CustomizeItemType>("Kinds"),
            .. Names<World>("Maps"),
            "Arenas/Training", "Arenas/TwoPlayers", "Arenas/ByCode", .. Enumerable.Range(1, 8).Select(static i => $"Arenas/{i}"),
            .. Enumerable.Range(1, 4).SelectMany(static i => new[] { $"Shop/Coins{i}", $"Shop/Gems{i}" }),
            "Calendar/Background",
            "Items/HatWizard", "Items/NoHat", "Items/GlassesRoundGold", "Items/Beard10", "Items/BowDragon", "Items/StickerStar",
            $"Items/{Items.Emoji[3].Name}", "Items/PhraseJoy1",
        ];
        foreach (string name in names) new SceneObject(name, grid).Add(new Image { Sprite = Sprites.Get(name) });

        static IEnumerable<string> Names<T>(string folder) where T : struct, Enum => Enum.GetNames<T>().Select(name => $"{folder}/{name}");
    }

    /// <summary>Shows a reward card of each kind, and one card at three stages of turning over.</summary>
    private static void RewardCards()
    {
        GamePictures.Register();
        var page = CreatePage();
        var grid = new SceneObject("Grid", page).Rect.Stretch(30, 30, 30, 30);
        grid.Object.Add(new GridLayout { CellSize = new(PrizeCard.Width * 0.78f, PrizeCard.Height * 0.78f), Spacing = new(36, 36) });

        var crown = new CustomizeRewardData(CustomizeItemType.Hat, (int)HatType.HatKingCrown);
        IRewardItem[] items =
        [
            new ResourceRewardData(ResourceType.Coins, 12500, RarityType.Normal),
            new ResourceRewardData(ResourceType.Gems, 25, RarityType.Normal),
            new ResourceRewardData(ResourceType.Dust, 40, RarityType.Epic),
            new ResourceRewardData(ResourceType.IceShard, 24, RarityType.Normal),
            new ResourceRewardData(ResourceType.YewStave, 1, RarityType.Normal),
            crown,
            crown,
            new CustomizeRewardData(CustomizeItemType.Sticker, (int)StickerType.StickerStar),
            new CustomizeRewardData(CustomizeItemType.Emoji, 3),
            new CustomizeRewardData(CustomizeItemType.Phrase, (int)PhraseType.PhraseJoy1),
            new ArrowRewardData(ArrowheadType.Tesla, RarityType.Normal),
            new ChestRewardData(ChestType.Chest2, 1, RarityType.Normal),
            new GiftRewardData(GiftType.Gift4, 1, RarityType.Normal),
            new ArenaRewardData(6, RarityType.Normal),
            new MapRewardData(World.Ice, RarityType.Normal),
        ];
        foreach (var reward in RewardLedger.Grant(items)) RewardCard.Build(PaperWorld.Camp, grid, RewardFace.Of(reward));

        var turned = RewardFace.Of(new GrantedReward(crown, null, 0));
        foreach (float degrees in new[] { 0f, 52, 128 }) RewardCard.Build(PaperWorld.Camp, grid, turned).Degrees = degrees;
    }

    /// <summary>
    /// Shows short and long tooltips on all sides of their buttons. Some are too close to the edge of the screen to fit on their preferred
    /// side.
    /// </summary>
    private static void Tooltips()
    {
        GamePictures.Register();
        UIManager.Create();
        var page = CreatePage();
        (TooltipDirection Side, TooltipContent Content, float X, float Y)[] all =
        [
            (TooltipDirection.Bottom, TooltipContents.Key("lbl_gift_place", "lbl_gift_place_text"), 500, 420),
            (TooltipDirection.Top, TooltipContents.Key("lbl_strength", "lbl_tooltip_strength"), 960, 200),
            (TooltipDirection.Left, TooltipContents.Key("lbl_tooltip_zoom"), 960, 640),
            (TooltipDirection.Right, TooltipContents.Key("quiver_tooltip"), 700, 900),
            (TooltipDirection.Bottom, TooltipContents.Number("lbl_tooltip_levelstage"), 1860, 60),
            (TooltipDirection.Left, TooltipContents.Key("lbl_tooltip_IsAvailableLevelReward"), 1840, 820),
        ];

        for (int i = 0; i < all.Length; i++)
        {
            var (side, content, x, y) = all[i];
            var door = make.PageButton(page, (Icon)(i + 1), "");
            door.Rect.Place(x - 46, y - 46, 92, 92);
            var spot = door.Object.Add(new UITooltipSpot { Content = content, Direction = side, ClosingType = TooltipCloseMode.Permanent });
            UITooltipManager.I.ShowTooltip(spot.Id, args: 12);
        }
    }

    /// <summary>Shows coins flying to the coin counter. If the entry runs in a window, click the button to repeat the animation.</summary>
    private static void FlyingIcons()
    {
        GamePictures.Register();
        UIManager.Create();
        var page = CreatePage();
        var pages = new PageMaker(make.World);
        var coins = ResourceCounter.Build(pages, page, ResourceType.Coins);
        coins.Object.Rect.Pivot = new(1);
        coins.Object.Rect.Anchor(1, 1).AnchoredPosition = new(-36, -34);

        var prize = make.Button(page, GetText("lbl_take"), gold: true, size: 40);
        prize.Rect.SizeDelta = new(320, 96);
        prize.Clicked += Take;
        Take();

        void Take()
        {
            UIPooldObjects.I.FlyResources(Sprites.Get("Flying/Coins"), 12, 1250, prize.Transform.Position, coins.Icon, duration: 1);
            page.Object.Tween(0, 1, 1, static _ => { }, onEnd: () => coins.CountTo(coins.Amount + 1250, 1));
        }
    }

    /// <summary>Shows the arenas in a carousel.</summary>
    private static void Carousel()
    {
        GamePictures.Register();
        var page = CreatePage();
        new SceneObject("Sky", page).Add(new PaperBackground { World = PaperWorld.Castle, Painter = Scenery.DrawEdges }).Rect.Stretch();

        var row = UIRoulette.Build(page, 446);
        string[] places = ["Training", "TwoPlayers", "ByCode", .. Enumerable.Range(1, 8).Select(static i => $"{i}")];
        foreach (string place in places) AddArena(row.Content, place);
        row.RebuildElements();
        row.SetElement(4);

        var dots = BulletedScroll.Build(new PageMaker(PaperWorld.Castle), page, places.Length);
        dots.Object.Rect.Anchor(0.5f, 0).AnchoredPosition = new(0, 60);
        row.SnapStarted += dots.SetActiveBullet;
        dots.SetActiveBullet(4);
    }

    /// <summary>Shows a carousel that wraps around after its last item.</summary>
    private static void Roulette()
    {
        GamePictures.Register();
        var page = CreatePage();
        var row = UIRoulette.Build(page, 300, isEndless: true);

        string[] items = ["HatWizard", "BowDragon", "StickerStar", "HatKingCrown", "GlassesHeart", "HeadPumpkin", "BowKing", "HatSquid"];
        foreach (string name in items)
        {
            var place = new SceneObject(name, row.Content);
            place.Rect.SizeDelta = new(280);
            var slot = make.Slot(place.Rect, Items.All[name].Rarity, lit: true);
            slot.Rect.SizeDelta = new(280);
            new SceneObject("Picture", slot.Inside)
                .Add(new Image { Sprite = Sprites.Get($"Items/{name}"), IsPointerTarget = false })
                .Rect.Stretch(20, 20, 20, 20);
            place.Add(new CarouselCard { Card = slot.Rect }).FocusChanged += isFocused => slot.IsChosen = isFocused;
        }
        row.RebuildElements();

        var bullets = BulletedScroll.Build(new PageMaker(make.World), page, items.Length);
        bullets.Object.Rect.Anchor(0.5f, 0).AnchoredPosition = new(0, 260);
        row.SnapStarted += index => bullets.SetActiveBullet((index % items.Length + items.Length) % items.Length);
    }

    private static void FlingRow(HeadlessStage stage)
    {
        const float y = 540, from = 700, to = 1180;
        stage.Frame(FrameLength, new InputEvent.MouseButton(0, true, new(from, y)));
        for (float x = from; x <= to; x += 60) stage.Frame(FrameLength, new InputEvent.PointerMoved(new(x, y)));
        stage.Run(1.2, new InputEvent.MouseButton(0, false, new(to, y)));
    }

    private static void AddArena(RectTransform row, string name)
    {
        var (world, arena) = GamePictures.WorldOf(name);
        var controls = new PaperControls(world);
        var place = new SceneObject(name, row);
        place.Rect.SizeDelta = new(432, 712);
        var card = controls.Card(place.Rect, stripHeight: 10);
        card.SizeDelta = new(432, 712);
        new SceneObject("View", card).Add(new Image { Sprite = Sprites.Get($"Arenas/{name}"), IsPointerTarget = false }).Rect.Place(18, 18, 396, 352);

        var title = controls.Text(card, GetText($"arenaName_{name}"), 40, align: SKTextAlign.Center);
        title.Wraps = false;
        title.Rect.Place(24, 400, 384, 60);

        if (arena > 0)
        {
            var badge = controls.Badge(card, $"{arena}");
            badge.Object.Rect.Anchor(0.5f, 1).AnchoredPosition = new(0, -370);
            Fact(76, "lbl_entry", Icon.Coin, 50 * arena, 28);
            Fact(216, "lbl_prize", Icon.Coin, 90 * arena, 40);
            Fact(356, "lbl_rating", Icon.Rating, 200 * (arena - 1), 28);
        }
        else
        {
            var about = controls.Text(card, GetText($"lbl_arena_{name}_text"), 23, heavy: false, align: SKTextAlign.Center);
            about.HasEvenLines = true;
            about.Rect.Place(36, 470, 360, 90);
        }

        var button = controls.Button(card, GetText(arena > 0 ? "lbl_battle" : "lbl_play"), size: 40);
        button.Rect.Place(24, 600, 384, 88);
        place.Add(new CarouselCard { Card = card }).FocusChanged += isFocused => PaperControls.SetGold(button, isFocused);

        void Fact(float x, string key, Icon icon, int number, float size)
        {
            var label = controls.Text(card, GetText(key), 20, heavy: false, align: SKTextAlign.Center);
            label.Wraps = false;
            label.Rect.Place(x - 66, 478, 132, 28);
            var value = controls.IconLabel(card, icon, $"{number}", size).Rect.Parent!.Object.Rect;
            value.Anchor(0, 1).AnchoredPosition = new(x, -534);
        }
    }

    /// <summary>
    /// Opens a page, and half a second later a long list. Run the gallery with "frames long-list" to measure the frame times.
    /// </summary>
    private static void LongListOfItems()
    {
        GamePictures.Register();
        var page = CreatePage();
        page.Object.Tween(0, 1, 0.5f, static _ => { }, onEnd: () => OpenList(page));
    }

    /// <summary>Opens a list of 300 cells that cycle through all outfit items, bows and stickers.</summary>
    private static void OpenList(RectTransform page)
    {
        var card = make.Card(page, cornerRadius: 28, stripHeight: 10).Stretch(120, 80, 120, 60);
        string[] names = [.. Items.All.Values.Where(static item => item.Kind != ItemKind.Prop).Select(static item => item.Name)];
        var frame = new SceneObject("Frame", card).Rect.Stretch(16, 16, 16, 16);
        var list = VirtualizedList.Build(frame, new(150, 226), new(22, 6), MakeCell);
        list.Count = 300;

        Action<int> MakeCell(RectTransform cell)
        {
            var slot = make.Slot(cell, lit: true);
            slot.Rect.Place(0, 12, 150, 150);
            var picture = new SceneObject("Picture", slot.Inside).Add(new Image { IsPointerTarget = false });
            picture.Rect.Stretch(12, 12, 12, 12);
            var name = make.Text(cell, "", 22, align: SKTextAlign.Center);
            name.Style = name.Style with { VerticalAlign = VerticalAlign.Top };
            name.Rect.Place(-6, 172, 162, 54);
            slot.Clicked += () => slot.IsChosen = !slot.IsChosen;
            return i =>
            {
                var item = Items.All[names[i % names.Length]];
                slot.Rarity = item.Rarity;
                slot.IsLocked = i % 7 == 6;
                slot.IsChosen = false;
                picture.Sprite = Sprites.Get($"Items/{item.Name}");
                name.Text = GetText(item.Name);
            };
        }
    }

    private static void FlingList(HeadlessStage stage)
    {
        const float x = 700, from = 300, to = 620;
        stage.Frame(FrameLength, new InputEvent.MouseButton(0, true, new(x, from)));
        for (float y = from; y <= to; y += 40) stage.Frame(FrameLength, new InputEvent.PointerMoved(new(x, y)));
        stage.Run(0.4, new InputEvent.MouseButton(0, false, new(x, to)));
    }

    private static void Widgets()
    {
        GamePictures.Register();
        new SceneObject("Time").Add<TimeManager>();
        var page = CreatePage();
        Buttons(page, 60, 36);
        Slots(page, 60, 740);
        Values(page, 1060, 36);
        GameControls(page, 1060, 624);
    }

    private static void Buttons(RectTransform page, float x, float y)
    {
        AddHeading(page, "Buttons", x, y);

        for (int i = 0; i < 4; i++)
        {
            float left = x + i * 238;
            Button[] all =
            [
                make.Button(page, GetText("lbl_play"), gold: true, size: 40), make.Button(page, GetText("lbl_take")), make.Button(page, GetText("lbl_buy")),
                make.QuietButton(page, GetText("lbl_watch"), Icon.Video), make.Button(page, icon: Icon.Gear), make.Button(page, "4:10", Icon.Clock),
                make.PageButton(page, Icon.Shop, GetText("lbl_shop")),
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

    /// <summary>Puts a button into the given state, such as hovered or disabled. The pressed state also needs a simulated touch.</summary>
    private static void Pose(Button button, ControlState state) => button.Object.Add(new ButtonPose { Button = button, State = state });

    /// <summary>Simulates a finger on each button in the third column, which shows the pressed state.</summary>
    private static void PressThirdColumn(HeadlessStage stage)
    {
        var pressed = stage.Stage.FindAll<ButtonPose>().Where(static posed => posed.State == ControlState.Pressed);
        var fingers = pressed.Select(static (posed, i) =>
        {
            var centre = posed.Transform.ToWorld(new(posed.Object.Rect.Rect.Center, 0));
            return new InputEvent.Finger(i + 1, TouchPhase.Began, Canvas.ToPixels(centre));
        });
        stage.Run(0.3, [.. fingers]);
    }

    private static void Slots(RectTransform page, float x, float y)
    {
        AddHeading(page, "Slots", x, y);
        for (int i = 0; i < 7; i++)
        {
            var slot = make.Slot(page, i % 4);
            slot.Rect.Place(x + i * 136, y + 70, 124, 124);
            make.Icon(slot.Inside, Icon.Bow).Rect.Stretch(26, 26, 26, 26);
            slot.IsChosen = i == 4;
            slot.IsLocked = i == 5;
            if (i == 6) make.Badge(slot.Rect, "×12");
            if (i == 1) make.Badge(slot.Rect, "2", isHighlighted: true);
        }
    }

    private static void Values(RectTransform page, float x, float y)
    {
        AddHeading(page, "Values", x, y);
        float[] fractions = [0, 0.03f, 0.45f, 1];
        for (int i = 0; i < fractions.Length; i++)
        {
            float left = x + i * 204;
            Place(make.Bar(page, Team.You.Color, fractions[i]), left, y + 54, 190, 32);
            var counted = make.Bar(page, fractions[i] < 1 ? Rarity.Colors[1] : Style.Gold, fractions[i]);
            counted.Text = $"{fractions[i] * 50:0} / 50";
            Place(counted, left, y + 106, 190, 44);
        }

        var gained = make.Bar(page, fraction: 0.62f);
        gained.PreviousFraction = 0.38f;
        Place(gained, x, y + 250, 394, 32);
        Place(make.Bar(page, fraction: 0.4f), x + 408, y + 256, 394, 18);

        var card = make.Card(page).Place(x, y + 310, 800, 130);
        make.Switch(card, true).Rect.Place(30, 33, 128, 64);
        make.Switch(card).Rect.Place(176, 33, 128, 64);
        make.IconLabel(card, Icon.Coin, "+180", 40).Rect.Parent!.Object.Rect.Anchor(1, 0.5f).AnchoredPosition = new(-110, 0);
        make.Field(page, GetText("lbl_name_title"), maxLength: 12).Rect.Parent!.Object.Rect.Place(x, y + 470, 800, 96);
    }

    /// <summary>Shows resource counters, tabs, a countdown, and a progress bar with goals.</summary>
    private static void GameControls(RectTransform page, float x, float y)
    {
        var pages = new PageMaker(make.World);
        var purse = new SceneObject("Purse", page);
        purse.Rect.Place(x, y, 800, CounterCard.Height);
        purse.Add(new HorizontalLayout { Spacing = 18 });
        (ResourceType Type, int Amount)[] resources =
            [(ResourceType.TokenBP, 12), (ResourceType.Dust, 1280), (ResourceType.Gems, 346), (ResourceType.Coins, 24150)];
        foreach (var (resource, amount) in resources)
            ResourceCounter.Build(pages, purse.Rect, resource).CountTo(amount, 0.8f);

        var tabs = TabSwitch.Build(pages, page);
        tabs.Object.Rect.Place(x, y + 92, 500, 72);
        tabs.SetupDynamicButton(3, i => tabs.SelectTab(i));
        for (int i = 0; i < 3; i++) tabs.SetTabText(i, GetText($"lbl_battlepass_info_{i + 1}"));
        tabs.SetTabImmediately(1);

        var clock = make.IconLabel(page, Icon.Clock, "", color: make.World.Tone(0));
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
    }

    private static void Place(PaperBar bar, float x, float y, float width, float height) => bar.Rect.Parent!.Object.Rect.Place(x, y, width, height);

    /// <summary>Puts a button into the hovered or disabled state. The pressed state also needs a simulated touch.</summary>
    private sealed class ButtonPose : Component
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
