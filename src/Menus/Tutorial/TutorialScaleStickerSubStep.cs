using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Services;

namespace Kelthorn.Tutorial;

/// <summary>A sticker lies on the flag: it can be as large as the player likes.</summary>
public sealed class TutorialScaleStickerSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_21_begin;

    public override bool IsNow => HasSticker;

    /// <summary>One is chosen, or in his hand.</summary>
    internal static bool HasSticker => TutorialStickerSubStep.Flag is { Selected: not null };

    protected internal override string Page => CustomizeScreen.PageName;

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.Pull(FindHandle, static () => TutorialStickerSubStep.Flag?.FarCorner);
        guide.Listen(() => StickerPointer.StickerScaling += OnScaling, () => StickerPointer.StickerScaling -= OnScaling);

        void OnScaling(float _)
        {
            guide.Complete();
            guide.Report(AnalyticsEventType.TutorialFlagFinish);
        }
    }

    /// <summary>Keys turn and stretch the sticker itself, and in the player's hand it has no handle.</summary>
    private static RectTransform? FindHandle() =>
        TutorialStickerSubStep.Flag is not { Selected: { } sticker } flag ? null : EventSystem.Current.ShowsFocus || !flag.Handle.Object.IsActive ? sticker.Object.Rect : flag.Handle;
}
