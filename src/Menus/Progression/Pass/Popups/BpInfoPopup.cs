using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using Morvek.Common.Async;
using SkiaSharp;
using Tamsel.UI;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>Tells what a season is, on three leaves. Each machine's player sees it once without asking.</summary>
public sealed class BpInfoPopup : UIScript
{
    public const string PageName = "BpInfoPopup";

    private const float Width = 1000, Inside = Width - 80, PictureHeight = 280, TextHeight = 130, TextSide = 110, ScrollSeconds = 0.3f;
    private const string Chapter = "lbl_battlepass_info_popup_chapter_description_", Tab = "lbl_battlepass_info_";

    private static readonly Action<Paper, SKPoint, float>[][] stories =
    [
        [DrawIcon(Icon.Token), static (p, at, r) => Look.Arrow.Draw(p, at, r, 45, ArrowKind.Plain, edge: true), DrawIcon(Icon.Star)],
        [DrawIcon(Icon.Star), Prize.Gems(5).Draw, Prize.Chest(1).Draw],
        [DrawIcon(Icon.Ticket), Prize.Chest(2).Draw, DrawIcon(Icon.Hat)],
    ];

    private readonly Parts parts;

    private BpInfoPopup(Parts parts)
    {
        this.parts = parts;
        parts.Tabs.SetupDynamicButton(stories.Length, OnClickTab);
        parts.Back.Clicked += () => OnClick_ChangeSection(-1);
        parts.Next.Clicked += () => OnClick_ChangeSection(1);
        parts.Leaves.SnapStarted += index => parts.Tabs.SelectTab(Wrap(index), force: true);
    }

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_battlepass_buy_title", Width);
        var tabs = TabSwitch.Build(make, popup.Card);
        tabs.Object.Add(new LayoutElement { PreferredHeight = Style.Touch });
        var window = new SceneObject("Leaves", popup.Card).Rect;
        window.Object.Add(new LayoutElement { PreferredHeight = PictureHeight + TextHeight });
        window.Object.Add(new Mask { Round = 16 });
        var row = UIRoulette.Build(window, Inside, isEndless: true);
        Label[] texts = [.. Enumerable.Range(0, stories.Length).Select(AddLeaf)];
        row.RebuildElements();
        Button back = AddArrow(Icon.Back, 0), next = AddArrow(Icon.Next, 1);
        popup.Object.Add(new BpInfoPopup(new(tabs, row, texts, back, next)));

        Label AddLeaf(int i)
        {
            var leaf = new SceneObject($"{i + 1}", row.Content).Rect;
            leaf.SizeDelta = new(Inside, PictureHeight + TextHeight);
            make.Paper.Paint(leaf, "Picture", (p, s) => DrawStory(p, s.X, s.Y, stories[i]), ("season story", i), overhang: 0).Rect.Place(0, 0, Inside, PictureHeight);
            var text = make.Sentence(leaf, $"{Chapter}{i + 1}", align: SKTextAlign.Center);
            text.HasEvenLines = true;
            text.Rect.Place(TextSide, PictureHeight + 10, Inside - 2 * TextSide, TextHeight - 10);
            return text;
        }

        Button AddArrow(Icon icon, float side)
        {
            var button = make.Button(window, icon: icon);
            button.Rect.Pivot = new(side, 0.5f);
            button.Rect.Anchor(side, 0).AnchoredPosition = new(side == 0 ? 4 : -4, TextHeight / 2);
            button.Rect.SizeDelta = new(Style.Touch);
            return button;
        }
    }

    public static void Show()
    {
        UiController.Open(PageName);
        SaveProvider.SetBpInfoPopupShown(true);
    }

    /// <summary>Whoever has left the season's page by then is told another time.</summary>
    public static void OpenDelay(float delay) => Tasks.RunDelayed(delay, static () =>
    {
        if (UiController.IsPageShown(BattlePassScreen.PageName) && !UITransitionEffect.I.IsShown) Show();
    });

    protected override void OnEnabled()
    {
        LocalizationItem.Set(parts.Texts[1], $"{Chapter}2", BattlePassManager.CurrentSeasonSettings is { } season ? NumberFormatHelper.Format(season.RewardMapSize) : "n");
        for (int i = 0; i < stories.Length; i++) parts.Tabs.SetTabText(i, Localization.Get($"{Tab}{i + 1}"));
        parts.Leaves.SetElement(0);
        parts.Tabs.SetTabImmediately(0);
    }

    private static int Wrap(int index) => (index % stories.Length + stories.Length) % stories.Length;

    private static Action<Paper, SKPoint, float> DrawIcon(Icon icon) => (p, at, r) => Icons.Draw(p, icon, at, r * 0.9f);

    /// <summary>One thing leads to the next.</summary>
    private static void DrawStory(Paper p, float width, float height, Action<Paper, SKPoint, float>[] things)
    {
        const float reach = 74, light = 104, step = 280;
        p.Hole(p.World.Tone(6.2f), 4, Box(0, 0, width, height, 16));
        for (int i = 0; i < things.Length; i++)
        {
            var at = P(width / 2 + (i - 1) * step, height / 2);
            p.Fill(p.World.Tone(0.4f), Disc(at, light));
            things[i](p, at, reach);
            if (i > 0) Icons.Flat(p, Icon.Next, at - P(step / 2, 0), 20, p.World.Tone(0.4f));
        }
    }

    private void OnClick_ChangeSection(int delta) => parts.Leaves.ScrollToElement(parts.Leaves.CurrentIndex + delta, ScrollSeconds);

    /// <summary>In the present round: the leaves don't run back over all that were turned.</summary>
    private void OnClickTab(int tab) => parts.Leaves.ScrollToElement(parts.Leaves.CurrentIndex - Wrap(parts.Leaves.CurrentIndex) + tab, ScrollSeconds);

    private sealed record Parts(TabSwitch Tabs, UIRoulette Leaves, IReadOnlyList<Label> Texts, Button Back, Button Next);
}
