using Kelthorn.Engine;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// Button for buying the battle pass, or for upgrading to the premium pass. When the player clicks a locked reward, a tooltip on this
/// button says which pass is required.
/// </summary>
internal sealed class BpActivateButton : UIScript
{
    private readonly Button button;
    private readonly Label label;
    private readonly UITooltipSpot purchaseTip, upgradeTip;

    private BpActivateButton(Button button, Label label, UITooltipSpot purchaseTip, UITooltipSpot upgradeTip)
    {
        (this.button, this.label, this.purchaseTip, this.upgradeTip) = (button, label, purchaseTip, upgradeTip);
        button.Clicked += BpPurchasePopup.Show;
    }

    public static BpActivateButton Build(PageMaker make, RectTransform parent)
    {
        var button = make.Button(parent, "lbl_battlepass_activate_button");
        return button.Object.Add(new BpActivateButton(
            button,
            button.Object.GetInChildren<Label>(includeInactive: true)!,
            AddSpot("lbl_battlepass_popup_skin_and_arrow_common_type_bp_locked"),
            AddSpot("lbl_battlepass_popup_skin_and_arrow_upgrade_type_bp_locked")));

        UITooltipSpot AddSpot(string key) =>
            new SceneObject("Tip", button.Rect).Add(new UITooltipSpot { Content = TooltipContents.Key(key), Direction = TooltipDirection.Left });
    }

    /// <summary>
    /// Updates the text. Hides the button if there is nothing left to buy: in past seasons, and for owners of the premium pass.
    /// </summary>
    public void Refresh(BpSeasonProfile season, bool isPreviousSeason)
    {
        Object.SetActive(!isPreviousSeason && !season.IsPremiumPurchased);
        LocalizationItem.Set(label, season.IsBattlePassPurchased ? "lbl_battlepass_upgrade_button" : "lbl_battlepass_activate_button");
    }

    /// <summary>Shows a tooltip that says which pass a locked reward requires.</summary>
    /// <param name="needsPremium">Whether the reward requires the premium pass.</param>
    public void ShowRequirement(bool needsPremium) => UITooltipManager.I.ShowTooltip((needsPremium ? upgradeTip : purchaseTip).Id, button.Rect);
}
