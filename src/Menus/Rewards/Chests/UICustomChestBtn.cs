using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>
/// The main menu button that opens the chests page. Its image cycles through the player's chests, or through the chests in the shop if the
/// player has none.
/// </summary>
internal sealed class UICustomChestBtn : UIScript
{
    private const float PictureSize = 84;

    /// <summary>How long each chest is shown, in seconds.</summary>
    private const float PictureSeconds = 3;

    private readonly Parts parts;
    private ChestSettings[] chests = [];
    private int index = -1;

    private UICustomChestBtn(Parts parts)
    {
        this.parts = parts;
        parts.Button.Clicked += () =>
        {
            AnalyticsAggregator.LogUiTestResult(MenuButtonClickId.chests);
            var chest = chests.Length == 0 ? ChestType.Empty : chests[index].Type; // the image may change during the transition
            UITransitionEffect.I.PlayTransition(() => ChestsScreen.Open(chest, isExpanded: chests.Length == 1));
        };
    }

    public static Button Build(PageMaker make, RectTransform parent)
    {
        var button = make.PageButton(parent, null, "lbl_chests");
        var picture = new SceneObject("Picture", button.Rect).Add(new Image { IsPointerTarget = false });
        picture.Rect.SizeDelta = new(PictureSize);

        button.Object.Add(new UITooltipSpot { Content = TooltipContents.Key("lbl_tooltip_IsAvailableChest"), Direction = TooltipDirection.Right });
        button.Object.Add(new ConditionTooltipListener
        {
            Condition = TooltipCondition.IsAvailableChest,
            Screen = BottomMainUI.PageName,
            ResetScreen = ChestsScreen.PageName,
        });
        button.Object.Add(new UICustomChestBtn(new(button, picture, make.Paper.Badge(button.Rect, isHighlighted: true))));
        return button;
    }

    protected override void OnEnabled()
    {
        ProfileManager.ChestsAndGiftsChanged += Refresh;
        index = -1;
        StartRoutine(CycleChests());
    }

    protected override void OnDisabled() => ProfileManager.ChestsAndGiftsChanged -= Refresh;

    private IEnumerator CycleChests()
    {
        while (true)
        {
            index++;
            Refresh();
            yield return Wait.Seconds(PictureSeconds);
        }
    }

    private void Refresh()
    {
        chests = ChestProfile.GetAllPlayerChestsSettings();
        if (chests.Length == 0) chests = ChestProfile.GetAllSellingChestsSettings();
        if (chests.Length == 0) return;
        index %= chests.Length;
        parts.Picture.Sprite = Sprites.Get(chests[index].Sprite);
        parts.Amount.Show(ChestProfile.GetChestValue(chests[index].Type));
    }

    private sealed record Parts(Button Button, Image Picture, PaperBadge Amount);
}
