using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Shop;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>
/// The doors at both sides of the first page. Which place each has can be changed from outside: 1 to 4 are on the left, 5 to 8 on the right. Those that can't be seen
/// leave no gap, and of two with the same place the first one stands above.
/// </summary>
internal sealed class BottomMainDynamicButton : UIScript
{
    private const float Side = 104, Top = 176, Gap = 142;
    private const int FirstOnRight = 5, Last = 8;

    private readonly List<(Button Button, RemoteConfigKey Position, Func<bool> IsOpen)> doors = [];

    /// <param name="isOpen">Whether the player can see it; asked at every visit, and when he gets chests.</param>
    public void Add(Button door, RemoteConfigKey position, Func<bool> isOpen) => doors.Add((door, position, isOpen));

    protected override void OnCreated()
    {
        Listen(() => ProfileManager.TutorialCompleted += Place, () => ProfileManager.TutorialCompleted -= Place);
        Listen(() => ProfileManager.ChestsAndGiftsChanged += Place, () => ProfileManager.ChestsAndGiftsChanged -= Place);
        Listen(() => OfferManager.OffersChanged += Place, () => OfferManager.OffersChanged -= Place);
        Listen(() => ScheduleEventOverlayPopup.EventFinished += Place, () => ScheduleEventOverlayPopup.EventFinished -= Place);
    }

    protected override void OnEnabled() => Place();

    private void Place()
    {
        int left = 0, right = 0;
        foreach (var door in doors.OrderBy(static door => PositionOf(door.Position)))
        {
            bool isOpen = door.IsOpen(), isRight = PositionOf(door.Position) >= FirstOnRight;
            door.Button.Object.SetActive(isOpen);
            if (!isOpen) continue;
            int row = isRight ? right++ : left++;
            door.Button.Rect.Anchor(isRight ? 1 : 0, 1).AnchoredPosition = new(isRight ? -Side : Side, -Top - row * Gap - door.Button.Rect.Height / 2);
        }
    }

    private static int PositionOf(RemoteConfigKey key)
    {
        int position = RemoteConfigManager.Instance.GetInt(key);
        if (position is > 0 and <= Last) return position;
        GameLogger.LogError($"Illegal Menu Other Button position {position}. Using variant 1", LogChannel.Debug);
        return 1;
    }
}
