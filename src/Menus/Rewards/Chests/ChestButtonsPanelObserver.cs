/*
 * Links the static click events of the chest buttons to two tooltip spots, one per button. Because
 * the events are static, a single instance hears clicks from all rows, and the click info says
 * which button the tooltip attaches to. Build creates both spots on the page before the observer
 * that refers to them.
 */
using Kelthorn.Engine;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>Shows a tooltip when the player clicks a disabled open or buy button, to explain why it is disabled.</summary>
internal sealed class ChestButtonsPanelObserver : UIScript
{
    private readonly UITooltipSpot openSpot, buySpot;

    private ChestButtonsPanelObserver(UITooltipSpot openSpot, UITooltipSpot buySpot) => (this.openSpot, this.buySpot) = (openSpot, buySpot);

    public static void Build(SceneObject page)
    {
        page.Add(new ChestButtonsPanelObserver(AddSpot("lbl_tooltip_chest_none"), AddSpot("lbl_tooltip_chest_later")));

        UITooltipSpot AddSpot(string key) => page.Add(new UITooltipSpot { Content = TooltipContents.Key(key) });
    }

    protected override void OnEnabled()
    {
        ChestBuyButtonsUIPanel.OpenClicked += ExplainOpening;
        ChestBuyButtonsUIPanel.BuyClicked += ExplainBuying;
    }

    /// <summary>
    /// Mirrors OnEnabled; a missed removal would leave the static events calling a disabled
    /// observer.
    /// </summary>
    protected override void OnDisabled()
    {
        ChestBuyButtonsUIPanel.OpenClicked -= ExplainOpening;
        ChestBuyButtonsUIPanel.BuyClicked -= ExplainBuying;
    }

    private static void Explain(ChestButtonClickInfo click, UITooltipSpot spot)
    {
        if (!click.Succeeded) UITooltipManager.I.ShowTooltip(spot.Id, click.TooltipRoot);
    }

    private void ExplainOpening(ChestButtonClickInfo click) => Explain(click, openSpot);

    private void ExplainBuying(ChestButtonClickInfo click) => Explain(click, buySpot);
}
