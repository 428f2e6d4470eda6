using Kelthorn.Customization;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Services;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Asks the player to put on a new item in the wardrobe.</summary>
public sealed class TutorialEquipItemSubStep : TutorialSubStep
{
    private static readonly CustomizeItemType[] kinds = [CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard];

    public override TutorialSubStepId Id => TutorialSubStepId.sub_19_begin;

    protected internal override string Page => CustomizeScreen.PageName;

    public override void StartSubStep(TutorialGuide guide)
    {
        if (FindNewCustomization() is not { } item) return;

        var screen = UiController.GetPanel<CustomizeScreen>(CustomizeScreen.PageName)!;
        var tab = Enum.Parse<CustomizeWindowType>($"{item.CustomizationItemType}");
        screen.OnClick_ItemBtn(tab);
        var window = screen.GetRightWindow(tab);
        window.ScrollToItem(item.BaseType);

        guide.Point(() => window.GetIconPanel(item.BaseType)?.Button.Rect);
        guide.Lock(TopMainUI.PageName);
        guide.Listen(screen.LockInput, screen.UnlockInput);
        guide.Listen(() => ProfileManager.CustomizationChanged += OnCustomizationChanged, () => ProfileManager.CustomizationChanged -= OnCustomizationChanged);

        void OnCustomizationChanged()
        {
            if (guide.IsDone || item.BaseState is { Seen: false }) return;
            guide.Complete();
            guide.Report(AnalyticsEventType.TutorialCustomizationFinish);
        }
    }

    /// <summary>
    /// Returns an unlocked item that the player hasn't seen yet, or null if there is none. Prefers hats, then glasses, then beards.
    /// </summary>
    internal static CustomizationItemData? FindNewCustomization() => kinds
        .SelectMany(static kind => CustomizationItemSettings.Of(kind).GetItems())
        .FirstOrDefault(static item => item.BaseState is { Unlocked: true, Seen: false });
}
