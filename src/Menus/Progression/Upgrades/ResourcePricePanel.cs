using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Panel that shows which upgrade cards an item's next level costs, with a bar for how many of them the player has.</summary>
internal sealed class ResourcePricePanel : UIScript
{
    private const float CardsSize = 132, Left = 134, NameSize = 28, NameHeight = 40, BarTop = 64, BarHeight = 46;

    private readonly Label name;
    private readonly ProgressBarUiComponent bar;
    private ShownPrize shownPrize = new("", Prize.Coins(1));

    private ResourcePricePanel(Label name, ProgressBarUiComponent bar) => (this.name, this.bar) = (name, bar);

    public static ResourcePricePanel Build(PageMaker make, RectTransform parent, float width)
    {
        ResourcePricePanel? panel = null;
        var place = new SceneObject("Material", parent);
        make.Paper.Paint(
            place.Rect, "Cards", () => panel!.shownPrize, static (p, s, shownPrize) => shownPrize.Prize.Draw(p, Shape.P(s.X / 2, s.Y / 2), s.X / 2), "material")
            .Rect.Place(-12, -4, CardsSize, CardsSize);

        var name = make.Paper.Text(place.Rect, "", NameSize);
        name.Wraps = false;
        name.Rect.Place(Left, 12, width - Left, NameHeight);

        var bar = make.Paper.Bar(place.Rect);
        bar.Rect.Parent!.Object.Rect.Place(Left, BarTop, width - Left, BarHeight);
        return panel = place.Add(new ResourcePricePanel(name, bar.Object.Add<ProgressBarUiComponent>()));
    }

    /// <summary>Shows how many upgrade cards of the given type are needed, and how many the player has.</summary>
    public void Init(ResourceType material, int cost)
    {
        var prize = RewardFace.PrizeOf(new ResourceRewardData(material, 1, SettingsProvider.GetResourceSettings().GetResourceRarity(material)));
        shownPrize = new($"{material}", prize);
        name.Text = prize.Name;
        bar.SetProgressWithColors(ProfileManager.GetResource(material), cost, Style.Gold, Rarity.Worlds[prize.Rank].Tone(3));
    }

    /// <summary>Shakes the panel to show that the player doesn't have enough cards.</summary>
    public void PlayNotEnough() => PaperMotion.Shake(Object.Rect);
}
