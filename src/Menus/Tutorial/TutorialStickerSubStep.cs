using Kelthorn.Customization;
using Kelthorn.Services;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>The player has come to his flag: a sticker goes onto it. He is free to do something else.</summary>
public sealed class TutorialStickerSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_20_begin;

    /// <summary>Whoever looks at stickers that he doesn't have is left alone.</summary>
    public override bool IsNow => base.IsNow && Flag is not null && FindSticker() is not null;

    /// <summary>Null while the wardrobe shows something else.</summary>
    internal static StickerEditorWindow? Flag => UiController.GetPanel<CustomizeScreen>(CustomizeScreen.PageName)?.StickerEditor is { Object.IsActive: true } flag ? flag : null;

    protected internal override string Page => CustomizeScreen.PageName;

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.Pull(static () => FindSticker()?.Object.Rect, static () => Flag?.Cloth);
        guide.Listen(() => StickerPointer.StickerDropped += OnDropped, () => StickerPointer.StickerDropped -= OnDropped);
        guide.Report(AnalyticsEventType.TutorialFlagStart);

        void OnDropped(bool isOnFlag)
        {
            if (isOnFlag) guide.Complete();
            else guide.Wait();
        }
    }

    /// <summary>The first one that he has and can see.</summary>
    private static IconPanel? FindSticker()
    {
        var window = UiController.GetPanel<CustomizeScreen>(CustomizeScreen.PageName)!.GetRightWindow(CustomizeWindowType.Flag);
        return CustomizationItemSettings.Of(CustomizeItemType.Sticker).GetItems().Where(static sticker => sticker.IsOwned()).Select(sticker => window.GetIconPanel(sticker.BaseType))
            .FirstOrDefault(static icon => icon is not null);
    }
}
