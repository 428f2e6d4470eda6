using Kelthorn.Customization;
using Kelthorn.Services;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>
/// Shows the player how to drag a sticker onto their flag. All buttons stay unlocked, so the player can do something else instead.
/// </summary>
public sealed class TutorialStickerSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_20_begin;

    /// <summary>Whether the flag editor is open and the item list shows a sticker that the player owns.</summary>
    public override bool IsNow => base.IsNow && FlagEditor is not null && FindSticker() is not null;

    /// <summary>The flag editor, or null if it isn't open.</summary>
    internal static StickerEditorWindow? FlagEditor =>
        UiController.GetPanel<CustomizeScreen>(CustomizeScreen.PageName)?.StickerEditor is { Object.IsActive: true } flag ? flag : null;

    protected internal override string Page => CustomizeScreen.PageName;

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.ShowDrag(static () => FindSticker()?.Object.Rect, static () => FlagEditor?.Cloth);
        guide.Listen(() => StickerPointer.StickerDropped += OnDropped, () => StickerPointer.StickerDropped -= OnDropped);
        guide.Report(AnalyticsEventType.TutorialFlagStart);

        void OnDropped(bool isOnFlag)
        {
            if (isOnFlag) guide.Complete();
            else guide.PostponeHand();
        }
    }

    /// <summary>Returns the panel of the first sticker that the player owns, or null if the item list currently shows none.</summary>
    private static IconPanel? FindSticker()
    {
        var window = UiController.GetPanel<CustomizeScreen>(CustomizeScreen.PageName)!.GetRightWindow(CustomizeWindowType.Flag);
        return CustomizationItemSettings.Of(CustomizeItemType.Sticker).GetItems()
            .Where(static sticker => sticker.IsOwned())
            .Select(sticker => window.GetIconPanel(sticker.BaseType))
            .FirstOrDefault(static icon => icon is not null);
    }
}
