using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// Button that opens the shop. A gold dot shows that a section has new items. Otherwise, a badge shows the number of free items.
/// </summary>
internal sealed class ShopButtonUI : UIScript
{
    private readonly SceneObject newMark;
    private readonly PaperBadge freeBadge;

    private ShopButtonUI(SceneObject newMark, PaperBadge freeBadge) => (this.newMark, this.freeBadge) = (newMark, freeBadge);

    public static Button Build(PageMaker make, RectTransform parent)
    {
        var button = make.PageButton(parent, Icon.Shop, "lbl_shop");
        button.Clicked += static () =>
        {
            ShopScreen.GoTo(PriceCurrency.Any);
            AnalyticsAggregator.LogUiTestResult(MenuButtonClickId.store);
        };

        button.Object.Add(new UITooltipSpot { Content = TooltipContents.Key("lbl_tooltip_IsAvailableFreeRewardInShop"), Direction = TooltipDirection.Right });
        button.Object.Add(new ConditionTooltipListener
        {
            Condition = TooltipCondition.IsAvailableFreeRewardInShop,
            Screen = BottomMainUI.PageName,
            ResetScreen = ShopScreen.PageName,
        });

        var newMark = UIBadge.AddDot(make, button.Rect);
        button.Object.Add(new ShopButtonUI(newMark.Object, make.Paper.Badge(button.Rect, isHighlighted: true)));
        return button;
    }

    protected override void OnEnabled()
    {
        ShopState.SeenSectionsChanged += Refresh;
        Refresh();
    }

    protected override void OnDisabled() => ShopState.SeenSectionsChanged -= Refresh;

    private void Refresh()
    {
        bool isNew = ShopState.HasUnseenDynamicSection || ShopState.IsAnyResetDue;
        newMark.SetActive(isNew);
        freeBadge.Show(isNew ? 0 : ShopState.FindStall(PriceCurrency.Free)?.GetLots().Count(static lot => lot.IsActive) ?? 0);
    }
}
