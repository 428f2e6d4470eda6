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

/// <summary>
/// Popup that explains the battle pass on three pages. Opens automatically once, and later when the player clicks the info button.
/// </summary>
public sealed class BpInfoPopup : UIScript
{
    public const string PageName = "BpInfoPopup";

    private const float Width = 1000, Inside = Width - 80, PictureHeight = 280, TextHeight = 130, TextInset = 110, ScrollSeconds = 0.3f;
    private const string DescriptionKey = "lbl_battlepass_info_popup_chapter_description_", TabKey = "lbl_battlepass_info_";

    private static readonly Action<Paper, SKPoint, float>[][] picturesByPage =
    [
        [DrawIcon(Icon.Token), static (p, at, r) => Look.Arrow.Draw(p, at, r, 45, ArrowKind.Plain, hasEdge: true), DrawIcon(Icon.Star)],
        [DrawIcon(Icon.Star), Prize.Gems(5).Draw, Prize.Chest(1).Draw],
        [DrawIcon(Icon.Ticket), Prize.Chest(2).Draw, DrawIcon(Icon.Hat)],
    ];

    private readonly Parts parts;

    private BpInfoPopup(Parts parts)
    {
        this.parts = parts;
        parts.Tabs.SetupDynamicButton(picturesByPage.Length, OnClickTab);
        parts.Back.Clicked += () => OnClick_ChangeSection(-1);
        parts.Next.Clicked += () => OnClick_ChangeSection(1);
        parts.Roulette.SnapStarted += index => parts.Tabs.SelectTab(GetPageIndex(index), force: true);
    }

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_battlepass_buy_title", Width);
        var tabs = TabSwitch.Build(make, popup.Card);
        tabs.Object.Add(new LayoutElement { PreferredHeight = Style.MinTouchSize });

        var window = new SceneObject("Leaves", popup.Card).Rect;
        window.Object.Add(new LayoutElement { PreferredHeight = PictureHeight + TextHeight });
        window.Object.Add(new Mask { CornerRadius = 16 });
        var row = UIRoulette.Build(window, Inside, isEndless: true);
        Label[] texts = [.. Enumerable.Range(0, picturesByPage.Length).Select(AddPage)];
        row.RebuildElements();

        Button back = AddArrow(Icon.Back, 0), next = AddArrow(Icon.Next, 1);
        popup.Object.Add(new BpInfoPopup(new(tabs, row, texts, back, next)));

        Label AddPage(int i)
        {
            var page = new SceneObject($"{i + 1}", row.Content).Rect;
            page.SizeDelta = new(Inside, PictureHeight + TextHeight);
            var picture = make.Paper.Paint(page, "Picture", (p, s) => DrawPicture(p, s.X, s.Y, picturesByPage[i]), ("season story", i), overhang: 0);
            picture.Rect.Place(0, 0, Inside, PictureHeight);

            var text = make.MultilineText(page, $"{DescriptionKey}{i + 1}", align: SKTextAlign.Center);
            text.HasEvenLines = true;
            text.Rect.Place(TextInset, PictureHeight + 10, Inside - 2 * TextInset, TextHeight - 10);
            return text;
        }

        Button AddArrow(Icon icon, float side)
        {
            var button = make.Button(window, icon: icon);
            button.Rect.Pivot = new(side, 0.5f);
            button.Rect.Anchor(side, 0).AnchoredPosition = new(side == 0 ? 4 : -4, TextHeight / 2);
            button.Rect.SizeDelta = new(Style.MinTouchSize);
            return button;
        }
    }

    public static void Show()
    {
        UiController.Open(PageName);
        SaveProvider.SetBpInfoPopupShown(true);
    }

    /// <summary>Opens the popup after a delay, unless the player has left the battle pass page by then.</summary>
    /// <param name="delay">Delay in seconds.</param>
    public static void OpenDelay(float delay) => Tasks.RunDelayed(delay, static () =>
    {
        if (UiController.IsPageShown(BattlePassScreen.PageName) && !UITransitionEffect.I.IsShown) Show();
    });

    protected override void OnEnabled()
    {
        string rewardCount = BattlePassManager.CurrentSeasonSettings is { } season ? NumberFormatHelper.Format(season.RewardMapSize) : "n";
        LocalizationItem.Set(parts.Texts[1], $"{DescriptionKey}2", rewardCount);
        for (int i = 0; i < picturesByPage.Length; i++) parts.Tabs.SetTabText(i, Localization.Get($"{TabKey}{i + 1}"));
        parts.Roulette.SetElement(0);
        parts.Tabs.SetTabImmediately(0);
    }

    /// <summary>Converts an index of the endless <see cref="UIRoulette"/> into a page index.</summary>
    private static int GetPageIndex(int index) => (index % picturesByPage.Length + picturesByPage.Length) % picturesByPage.Length;

    private static Action<Paper, SKPoint, float> DrawIcon(Icon icon) => (p, at, r) => Icons.Draw(p, icon, at, r * 0.9f);

    /// <summary>Draws three items in a row, with arrows between them.</summary>
    private static void DrawPicture(Paper p, float width, float height, Action<Paper, SKPoint, float>[] items)
    {
        const float itemRadius = 74, lightRadius = 104, spacing = 280;
        p.Hole(p.World.Tone(6.2f), 4, Box(0, 0, width, height, 16));
        for (int i = 0; i < items.Length; i++)
        {
            var at = P(width / 2 + (i - 1) * spacing, height / 2);
            p.Fill(p.World.Tone(0.4f), Disc(at, lightRadius));
            items[i](p, at, itemRadius);
            if (i > 0) Icons.DrawFlat(p, Icon.Next, at - P(spacing / 2, 0), 20, p.World.Tone(0.4f));
        }
    }

    private void OnClick_ChangeSection(int delta) => parts.Roulette.ScrollToElement(parts.Roulette.CurrentIndex + delta, ScrollSeconds);

    private void OnClickTab(int tab)
    {
        // The endless roulette's index keeps counting up. Scroll within the current cycle, not back through all the previous ones.
        int firstOfCycle = parts.Roulette.CurrentIndex - GetPageIndex(parts.Roulette.CurrentIndex);
        parts.Roulette.ScrollToElement(firstOfCycle + tab, ScrollSeconds);
    }

    private sealed record Parts(TabSwitch Tabs, UIRoulette Roulette, IReadOnlyList<Label> Texts, Button Back, Button Next);
}
