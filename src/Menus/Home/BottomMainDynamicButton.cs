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
/// The doors at both sides of the first page. Which place each has can be changed from outside: 1 to 4 are on the left, 5 to 8 on the right; the offers stand above the
/// others, on the right at 0 and on the left at 1. Those that can't be seen leave no gap, and of two with the same place the first one stands above.
/// </summary>
internal sealed class BottomMainDynamicButton : UIScript
{
    private const float Side = 104, Top = 176, Gap = 142;
    private const int FirstOnRight = 5, Last = 8;

    /// <summary>Of the dark paper that their names need; in wide windows the camp has its own there.</summary>
    private const float ShadeWidth = 196, ShadeReach = 60, ShadeTone = 7;

    private readonly List<SideButton> doors = [];
    private readonly SceneObject[] shades;
    private bool showsChestAlone;

    private BottomMainDynamicButton(SceneObject[] shades) => this.shades = shades;

    /// <summary>For who leads the player there.</summary>
    public bool IsChestButtonOnLeft => !FindPlace(RemoteConfigKey.MainMenuChestsButtonPosition).IsRight;

    public Button GetChestButton() => doors.First(static door => door.IsChest).Button;

    /// <param name="page">Still empty.</param>
    public static BottomMainDynamicButton Build(PageMaker make, RectTransform page)
    {
        return page.Object.Add(new BottomMainDynamicButton([MakeShade(0), MakeShade(1)]));

        SceneObject MakeShade(int side)
        {
            var shade = make.Paper.Paint(page, "Shade", (p, s) =>
            {
                if (side == 1) p.Canvas.Scale(-1, 1, s.X / 2, 0);
                Daybreak.Lay(p, ShadeWidth, ShadeTone, side + 1, s.Y);
                p.Grain();
            }, ("shade of the doors", side), overhang: 0);
            (shade.Rect.AnchorMin, shade.Rect.AnchorMax, shade.Rect.Pivot, shade.Rect.SizeDelta) = (new(side, 0), new(side, 1), new(side, 0.5f), new(ShadeWidth + ShadeReach, 0));
            return shade.Object;
        }
    }

    /// <param name="isOpen">Whether the player can see it; asked at every visit, and when something has changed that doors lead to.</param>
    public void Add(Button door, RemoteConfigKey position, Func<bool> isOpen) => doors.Add(new(door, position, isOpen));

    /// <summary>From the next frame on there is no other door than that of the chests, where it always is; or again those that there were.</summary>
    public void ShowChest(bool show)
    {
        showsChestAlone = show;
        Tasks.RunNextFrame(Place);
    }

    protected override void OnCreated()
    {
        Listen(() => Object.Rect.SizeChanged += UpdateShades, () => Object.Rect.SizeChanged -= UpdateShades);
        Listen(() => ProfileManager.TutorialCompleted += Place, () => ProfileManager.TutorialCompleted -= Place);
        Listen(() => ProfileManager.ChestsAndGiftsChanged += Place, () => ProfileManager.ChestsAndGiftsChanged -= Place);
        Listen(() => OfferManager.OffersChanged += Place, () => OfferManager.OffersChanged -= Place);
        Listen(() => ScheduleEventOverlayPopup.EventFinished += Place, () => ScheduleEventOverlayPopup.EventFinished -= Place);
        Listen(() => BattlePassManager.Initialized += Place, () => BattlePassManager.Initialized -= Place);
        Listen(() => BattlePassManager.SeasonStarted += Place, () => BattlePassManager.SeasonStarted -= Place);
        Listen(() => BattlePassManager.SeasonEnded += Place, () => BattlePassManager.SeasonEnded -= Place);
    }

    protected override void OnEnabled()
    {
        UpdateShades();
        Place();
    }

    private void UpdateShades()
    {
        foreach (var shade in shades) shade.SetActive(Object.Rect.Width < Object.Rect.Height * 1.7f);
    }

    private void Place()
    {
        int left = 0, right = 0;
        foreach (var (door, place) in doors.Select(static door => (Door: door, Place: FindPlace(door.Position))).OrderBy(static door => door.Place.Row))
        {
            bool isOpen = door.IsOpen() || (door.IsChest && showsChestAlone);
            door.Button.Object.SetActive(isOpen && (door.IsChest || !showsChestAlone));
            if (!isOpen) continue;
            int row = place.IsRight ? right++ : left++;
            door.Button.Rect.Anchor(place.IsRight ? 1 : 0, 1).AnchoredPosition = new(place.IsRight ? -Side : Side, -Top - row * Gap - door.Button.Rect.Height / 2);
        }
    }

    private static (bool IsRight, int Row) FindPlace(RemoteConfigKey key)
    {
        int position = RemoteConfigManager.Instance.GetInt(key);
        if (key == RemoteConfigKey.MainMenuOffersButtonPosition)
        {
            if (position is not (0 or 1)) GameLogger.LogError($"Illegal Offer Button position {position}. Using variant 1", LogChannel.Debug);
            return (position == 0, 0);
        }
        if (position is > 0 and <= Last) return (position >= FirstOnRight, position);
        GameLogger.LogError($"Illegal Menu Other Button position {position}. Using variant 1", LogChannel.Debug);
        return (false, 1);
    }

    private sealed record SideButton(Button Button, RemoteConfigKey Position, Func<bool> IsOpen)
    {
        public bool IsChest => Position == RemoteConfigKey.MainMenuChestsButtonPosition;
    }
}
