using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Services;

namespace Kelthorn.Tutorial;

/// <summary>Shows the player how to resize the sticker on their flag.</summary>
public sealed class TutorialScaleStickerSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_21_begin;

    public override bool IsNow => HasSticker;

    /// <summary>Whether a sticker is selected in the flag editor. This includes a sticker that the player is dragging.</summary>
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
    /// Returns the resize handle of the selected sticker. Returns the sticker itself if its handle is hidden, or if the player navigates by
    /// keyboard or gamepad, which can resize stickers directly.
    /// </summary>
    private static RectTransform? FindHandle()
    {
        if (TutorialStickerSubStep.FlagEditor is not { Selected: { } sticker } flag) return null;
        bool usesHandle = !EventSystem.Current.ShowsFocus && flag.Handle.Object.IsActive;
        return usesHandle ? flag.Handle : sticker.Object.Rect;
    }
}
