using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// Button that opens the shop. It has a mark if a section has something new. Otherwise, it shows the number of free lots.
/// </summary>
internal sealed class ShopButtonUI : UIScript
{
    private readonly SceneObject news;
    private readonly PaperBadge free;

    private ShopButtonUI(SceneObject news, PaperBadge free) => (this.news, this.free) = (news, free);

    public static Button Build(PageMaker make, RectTransform parent)
    {
        var door = make.Door(parent, Icon.Shop, "lbl_shop");
        door.Clicked += static () =>
        {
            ShopScreen.GoTo(PriceCurrency.Any);
            AnalyticsAggregator.LogUiTestResult(MenuButtonClickId.store);
        };
        door.Object.Add(new UITooltipSpot { Content = TooltipContents.Key("lbl_tooltip_IsAvailableFreeRewardInShop"), Direction = TooltipDirection.Right });
        door.Object.Add(new ConditionTooltipListener
        {
            Condition = TooltipCondition.IsAvailableFreeRewardInShop,
            Screen = BottomMainUI.PageName,
            ResetScreen = ShopScreen.PageName,
        });
        var news = UIBadge.AddMark(make, door.Rect);
        door.Object.Add(new ShopButtonUI(news.Object, make.Paper.Badge(door.Rect, news: true)));
        return door;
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
        news.SetActive(isNew);
        free.Show(isNew ? 0 : ShopState.FindStall(PriceCurrency.Free)?.GetLots().Count(static lot => lot.IsActive) ?? 0);
    }
}
