using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;
using SkiaSharp;
using Tamsel.UI;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Menus;

public sealed partial class VersusScreen
{
    /// <summary>Distance from the top of the screen at which a newly won gift appears, in canvas units.</summary>
    private const float GiftTop = 780;

    private const float NextWidth = 432;
    private const float RematchWidth = 252;

    /// <summary>Gap between the buttons in the bottom row, in canvas units.</summary>
    private const float ButtonGap = 24;

    public static void Build(UiController pages)
    {
        var page = PageMaker.Screen(pages, PageName);
        page.Object.Add(new VersusScreen(CreateParts(page, ArenaWorld.World), page.Object.Add<UIOnHardBack>(), page.Object.Add<MatchmakingManager>()));
    }

    /// <summary>Creates the contents of the versus screen, from back to front.</summary>
    /// <param name="parent">Parent of the contents.</param>
    /// <param name="world">Visual theme of the current arena, which determines the scenery and the colours.</param>
    private static Parts CreateParts(RectTransform parent, PaperWorld world)
    {
        var page = new SceneObject(world.Name, parent).Rect.Stretch();
        var make = new PageMaker(world);

        var background = new SceneObject("Ground", page).Add(new PaperBackground
        {
            World = make.World,
            Painter = static p =>
            {
                Scenery.DrawWorld(p, DuelParts.CalmScenery);
                p.Grain();
            },
        });
        background.Rect.Stretch();
        VersusWeather.Build(background, page);

        // The confetti is drawn behind the text. It is also behind the archers, because scraps on a face would look like eyes.
        var confetti = Confetti.Build(make.World, DuelFrame.Build(page, "Confetti").Object.Rect);

        var backFrame = DuelFrame.Build(page, "Behind");
        var reel = SearchReel.Build(make, backFrame.Right);
        var leftFlag = AddFrame(backFrame.Left, "Flag");
        var rightFlag = AddFrame(backFrame.Right, "Flag");
        AddStand(backFrame.Left, DuelParts.LeftX, 1);
        var rightStand = AddStand(backFrame.Right, DuelParts.RightX, -1);

        var models = VersusModels.Build(make.World, DuelFrame.Build(page, "Archers"));
        var floor = new SceneObject("Floor", page).Add(new PaperBackground
        {
            World = make.World,
            Painter = static p =>
            {
                DuelParts.Ground(p);
                p.Grain();
            },
        });
        floor.Rect.Stretch();

        var frontFrame = DuelFrame.Build(page, "Before");
        var left = VSSidePanel.Build(make, Team.You, leftFlag, frontFrame.Left);
        var right = VSSidePanel.Build(make, Team.Rival, rightFlag, frontFrame.Right);
        var (vsBadge, vsOpponentRing) = AddVsBadge(make, frontFrame.Object.Rect);
        var (prize, prizeAmount) = AddPrize(make, frontFrame.Object.Rect);
        var (code, codeText) = AddCode(make, frontFrame.Object.Rect);
        var (hint, hintText) = AddHint(make, frontFrame.CentreArea);
        var roulette = ArrowRandomizer.Build(make, frontFrame.Object.Rect);

        var cancel = make.Button(frontFrame.Right, "lbl_cancel");
        cancel.Rect.Place(DuelParts.RightX - 130, 938, 260, 84);

        var extra = VersusScreenExtraRewardBlock.Build(make, frontFrame.ResultArea);
        var result = BattleResultPanel.Build(make, frontFrame.ResultArea);
        var quests = BpProgressVersusScreen.Build(make, frontFrame.ResultArea);

        var gifts = UIGiftManager.Build(make, page);
        var source = new SceneObject("Source", frontFrame.ResultArea).Rect.Anchor(0.5f, 1);
        source.AnchoredPosition = new(0, -GiftTop);
        source.SizeDelta = default;
        var wonGift = GiftDestroy.Build(make.World, page, source);

        var skip = new SceneObject("Skip", page).Add(new Button { IsNavigable = false });
        skip.Object.Add<HitArea>();
        skip.Rect.Stretch();
        var next = make.Button(page, "lbl_next", gold: true, size: 66);
        PlaceInBottomRow(next.Rect, Style.SideMargin, NextWidth);
        var (rematch, setRematchPrice) = AddRematch(make, page);

        return new(
            Page: page,
            World: world,
            Background: background,
            RightPlatform: rightStand,
            Reel: reel,
            Left: left,
            Right: right,
            Models: models,
            VsBadge: vsBadge,
            VsOpponentRing: vsOpponentRing,
            Prize: prize,
            PrizeAmount: prizeAmount,
            Code: code,
            CodeText: codeText,
            Hint: hint,
            HintText: hintText,
            Roulette: roulette,
            Cancel: cancel,
            ExtraReward: extra,
            Result: result,
            Quests: quests,
            Confetti: confetti,
            Gifts: gifts,
            WonGift: wonGift,
            Skip: skip,
            Next: next,
            Rematch: rematch,
            SetRematchPrice: setRematchPrice);

        RectTransform AddFrame(RectTransform side, string name) => new SceneObject(name, side).Rect.Stretch();

        SceneObject AddStand(RectTransform side, float x, int face) => make.Paper.Paint(side, "Stand", (p, size) =>
        {
            p.Canvas.Translate(size.X / 2 - x, size.Y / 2 - DuelParts.FeetY);
            DuelParts.Stand(p, x, face);
            p.Grain();
        }, ("stand", face), overhang: 0).Rect.Place(x - 330, DuelParts.FeetY - 320, 660, 640).Object;
    }

    /// <summary>Places a button in the bottom row of the screen.</summary>
    /// <param name="button">The button.</param>
    /// <param name="rightMargin">Distance from the right edge of the screen, in canvas units.</param>
    /// <param name="width">Width of the button, in canvas units.</param>
    private static void PlaceInBottomRow(RectTransform button, float rightMargin, float width)
    {
        button.Pivot = new(1, 0);
        button.Anchor(1, 0).AnchoredPosition = new(-rightMargin, Style.H - MenuParts.RowTop - MenuParts.RowHeight);
        button.SizeDelta = new(width, MenuParts.RowHeight);
    }

    /// <summary>
    /// Creates the round "VS" badge. One half of its ring has the player's colour. The other half is grey, until the returned opponent's
    /// ring covers it.
    /// </summary>
    private static (Painting Badge, Painting OpponentRing) AddVsBadge(PageMaker make, RectTransform frame)
    {
        const float radius = 82;
        var badge = make.Paper.Paint(frame, "Versus", static (p, _) =>
        {
            CardParts.Card(p, Disc(P(radius, radius), radius), p.World.Tone(7));
            DrawRing(p, CardParts.GetDisabledColor(p));
            p.Text("VS", radius, radius + 17, 50, p.Ink, SKTextAlign.Center);
        }, overhang: 30);
        badge.Rect.Place(Style.W / 2 - radius, 118 - radius, radius * 2, radius * 2);

        var opponentRing = make.Paper.Paint(badge.Rect, "Found", static (p, _) => DrawRing(p, Team.Rival.Color), overhang: 0);
        opponentRing.Rect.Stretch();
        return (badge, opponentRing);

        static void DrawRing(Paper p, SKColor opponentColor)
        {
            var at = P(radius, radius);
            p.Arc(at, 68, 12, 1, opponentColor);
            p.Arc(at, 68, 12, -0.5f, Team.You.Color);
        }
    }

    private static (RectTransform Card, Label Amount) AddPrize(PageMaker make, RectTransform frame)
    {
        var card = make.Paper.Card(frame, Style.GoldDark).Place(Style.W / 2 - 130, 912, 260, 124);
        var name = make.Paper.Text(card, "", 23, heavy: false, align: SKTextAlign.Center);
        LocalizationItem.Set(name, "lbl_prize");
        name.Wraps = false;
        name.Rect.Place(10, 8, 240, 36);
        var amount = make.Paper.IconLabel(card, Icon.Coin, "0", 66);
        amount.Transform.Parent!.Object.Rect.AnchoredPosition = new(0, -16);
        return (card, amount);
    }

    /// <summary>
    /// Creates the card that shows the room code of a duel with a friend, in case the player forgot to share it. Shown instead of the
    /// prize, because such duels have none.
    /// </summary>
    private static (RectTransform Card, Label Code) AddCode(PageMaker make, RectTransform frame)
    {
        var card = make.Paper.Card(frame).Place(Style.W / 2 - 180, 912, 360, 124);
        var name = make.Paper.Text(card, "", 23, heavy: false, align: SKTextAlign.Center);
        LocalizationItem.Set(name, "arenaName_ByCode");
        name.Wraps = false;
        name.Rect.Place(10, 8, 340, 36);
        var code = make.Paper.Text(card, "", 60, align: SKTextAlign.Center);
        code.Wraps = false;
        code.Rect.Place(10, 44, 340, 70);
        return (card, code);
    }

    private static (RectTransform Card, Label Text) AddHint(PageMaker make, RectTransform between)
    {
        var card = make.Paper.Card(between).Stretch(left: 30, right: 30);
        card.AnchorMin = new(0, 1);
        card.Pivot = new(0.5f, 1);
        card.AnchoredPosition = new(0, -232);
        card.SizeDelta = card.SizeDelta with { Y = 104 };
        var text = make.Paper.Text(card, "", 23, heavy: false, align: SKTextAlign.Center);
        text.Rect.Stretch(24, 8, 24, 8);
        return (card, text);
    }

    /// <summary>Creates the rematch button. Also returns a callback that sets the price shown on the button.</summary>
    private static (Button Button, Action<int> SetPrice) AddRematch(PageMaker make, RectTransform page)
    {
        var rematch = make.Button(page, "lbl_again", size: 36);
        PlaceInBottomRow(rematch.Rect, Style.SideMargin + NextWidth + ButtonGap, RematchWidth);
        return (rematch, make.Paper.AddPriceBelow(rematch, Icon.Coin));
    }

    private sealed record Parts(
        RectTransform Page,
        PaperWorld World,
        PaperBackground Background,
        SceneObject RightPlatform,
        SearchReel Reel,
        VSSidePanel Left,
        VSSidePanel Right,
        VersusModels Models,
        Painting VsBadge,
        Painting VsOpponentRing,
        RectTransform Prize,
        Label PrizeAmount,
        RectTransform Code,
        Label CodeText,
        RectTransform Hint,
        Label HintText,
        ArrowRandomizer Roulette,
        Button Cancel,
        VersusScreenExtraRewardBlock ExtraReward,
        BattleResultPanel Result,
        BpProgressVersusScreen Quests,
        Confetti Confetti,
        UIGiftManager Gifts,
        GiftDestroy WonGift,
        Button Skip,
        Button Next,
        Button Rematch,
        Action<int> SetRematchPrice);
}
