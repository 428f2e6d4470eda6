using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Menus;

/// <summary>
/// Arranges the buttons along the left and right edges of the home page. Their positions come from the remote configuration: 1 to 4 on the
/// left, 5 to 8 on the right, from top to bottom. The offers button is always at the top and has its own values: 0 for the right edge, 1
/// for the left. Hidden buttons leave no gap.
/// </summary>
internal sealed class BottomMainDynamicButton : UIScript
{
    private const float EdgeDistance = 104, Top = 176, RowHeight = 142;
    private const int FirstRightPosition = 5, LastPosition = 8;

    /// <summary>Width of the dark paper strip that keeps the button labels readable, in canvas units.</summary>
    private const float ShadeWidth = 196;

    /// <summary>Extra width for the uneven edge and the shadow of the dark paper strip, in canvas units.</summary>
    private const float ShadeMargin = 60;

    private const float ShadeTone = 7;

    private readonly List<SideButton> buttons = [];
    private readonly SceneObject[] shades;
    private bool showsOnlyChest;

    private BottomMainDynamicButton(SceneObject[] shades) => this.shades = shades;

    public bool IsChestButtonOnLeft => !FindPosition(RemoteConfigKey.MainMenuChestsButtonPosition).IsRight;

    public Button GetChestButton() => buttons.First(static door => door.IsChest).Button;

    /// <summary>
    /// Prepares a page for side buttons by adding the dark paper strips behind them. Call this before adding anything else to the page, so
    /// that the strips are drawn behind all other elements.
    /// </summary>
    public static BottomMainDynamicButton Build(PageMaker make, RectTransform page)
    {
        return page.Object.Add(new BottomMainDynamicButton([MakeShade(0), MakeShade(1)]));

        SceneObject MakeShade(int side)
        {
            var shade = make.Paper.Paint(page, "Shade", (p, s) =>
            {
                if (side == 1) p.Canvas.Scale(-1, 1, s.X / 2, 0);
                Daybreak.DrawSheet(p, ShadeWidth, ShadeTone, side + 1, s.Y);
                p.Grain();
            }, ("shade of the doors", side), overhang: 0);
            shade.Rect.AnchorMin = new(side, 0);
            shade.Rect.AnchorMax = new(side, 1);
            shade.Rect.Pivot = new(side, 0.5f);
            shade.Rect.SizeDelta = new(ShadeWidth + ShadeMargin, 0);
            return shade.Object;
        }
    }

    /// <summary>Adds a button to the left or right edge. Buttons with the same position keep the order in which they were added.</summary>
    /// <param name="button">The button to place.</param>
    /// <param name="position">Remote configuration key for the button's position.</param>
    /// <param name="isAvailable">
    /// Returns whether the button should be visible. Called when the page opens and after relevant changes, such as the start of a season.
    /// </param>
    public void Add(Button button, RemoteConfigKey position, Func<bool> isAvailable) => buttons.Add(new(button, position, isAvailable));

    /// <summary>
    /// Pass true to show only the chest button, in its usual position, or false to show all available buttons again. Takes effect on the
    /// next frame.
    /// </summary>
    public void ShowChest(bool show)
    {
        showsOnlyChest = show;
        Tasks.RunNextFrame(ArrangeButtons);
    }

    protected override void OnCreated()
    {
        Listen(() => Object.Rect.SizeChanged += UpdateShades, () => Object.Rect.SizeChanged -= UpdateShades);
        Listen(() => ProfileManager.TutorialCompleted += ArrangeButtons, () => ProfileManager.TutorialCompleted -= ArrangeButtons);
        Listen(() => ProfileManager.ChestsAndGiftsChanged += ArrangeButtons, () => ProfileManager.ChestsAndGiftsChanged -= ArrangeButtons);
        Listen(() => OfferManager.OffersChanged += ArrangeButtons, () => OfferManager.OffersChanged -= ArrangeButtons);
        Listen(() => ScheduleEventOverlayPopup.EventFinished += ArrangeButtons, () => ScheduleEventOverlayPopup.EventFinished -= ArrangeButtons);
        Listen(() => BattlePassManager.Initialized += ArrangeButtons, () => BattlePassManager.Initialized -= ArrangeButtons);
        Listen(() => BattlePassManager.SeasonStarted += ArrangeButtons, () => BattlePassManager.SeasonStarted -= ArrangeButtons);
        Listen(() => BattlePassManager.SeasonEnded += ArrangeButtons, () => BattlePassManager.SeasonEnded -= ArrangeButtons);
    }

    protected override void OnEnabled()
    {
        UpdateShades();
        ArrangeButtons();
    }

    /// <summary>
    /// Shows the dark paper strips only in narrow windows. In wide windows, the background is already dark behind the buttons.
    /// </summary>
    private void UpdateShades()
    {
        const float maxAspect = 1.7f;
        foreach (var shade in shades) shade.SetActive(Object.Rect.Width < Object.Rect.Height * maxAspect);
    }

    private void ArrangeButtons()
    {
        int leftCount = 0;
        int rightCount = 0;
        var placements = buttons.Select(static item => (Item: item, Position: FindPosition(item.Position))).OrderBy(static placement => placement.Position.Row);
        foreach (var (item, position) in placements)
        {
            bool isOpen = item.IsAvailable() || (item.IsChest && showsOnlyChest);
            item.Button.Object.SetActive(isOpen && (item.IsChest || !showsOnlyChest));
            if (!isOpen) continue;

            int row = position.IsRight ? rightCount++ : leftCount++;
            float x = position.IsRight ? -EdgeDistance : EdgeDistance;
            item.Button.Rect.Anchor(position.IsRight ? 1 : 0, 1).AnchoredPosition = new(x, -Top - row * RowHeight - item.Button.Rect.Height / 2);
        }
    }

    private static (bool IsRight, int Row) FindPosition(RemoteConfigKey key)
    {
        int position = RemoteConfigManager.Instance.GetInt(key);
        if (key == RemoteConfigKey.MainMenuOffersButtonPosition)
        {
            if (position is not (0 or 1))
                GameLogger.LogError($"Illegal Offer Button position {position}. Using variant 1", LogChannel.Debug);
            return (position == 0, 0);
        }
        if (position is > 0 and <= LastPosition) return (position >= FirstRightPosition, position);

        GameLogger.LogError($"Illegal Menu Other Button position {position}. Using variant 1", LogChannel.Debug);
        return (false, 1);
    }

    private sealed record SideButton(Button Button, RemoteConfigKey Position, Func<bool> IsAvailable)
    {
        public bool IsChest => Position == RemoteConfigKey.MainMenuChestsButtonPosition;
    }
}
