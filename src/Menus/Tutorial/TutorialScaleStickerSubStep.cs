using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Services;

namespace Kelthorn.Tutorial;

/// <summary>Shows the player that they can change the size of the sticker on their flag.</summary>
public sealed class TutorialScaleStickerSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_21_begin;

    public override bool IsNow => HasSticker;

    /// <summary>Whether a sticker is selected in the flag editor. A sticker is also selected while the player is dragging it.</summary>
    internal static bool HasSticker => TutorialStickerSubStep.FlagEditor is { Selected: not null };

    protected internal override string Page => CustomizeScreen.PageName;

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.ShowDrag(FindHandle, static () => TutorialStickerSubStep.FlagEditor?.HandlePullTarget);
        guide.Listen(() => StickerPointer.StickerScaling += OnScaling, () => StickerPointer.StickerScaling -= OnScaling);

        void OnScaling(float _)
        {
            guide.Complete();
            guide.Report(AnalyticsEventType.TutorialFlagFinish);
        }
    }

    /// <summary>
    /// Returns the handle of the selected sticker. Returns the sticker itself if its handle is hidden, or if the player navigates by
    /// keyboard or gamepad, which can scale stickers directly.
    /// </summary>
    private static RectTransform? FindHandle()
    {
        if (TutorialStickerSubStep.FlagEditor is not { Selected: { } sticker } flag) return null;
        bool usesHandle = !EventSystem.Current.ShowsFocus && flag.Handle.Object.IsActive;
        return usesHandle ? flag.Handle : sticker.Object.Rect;
    }
}
