using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Ui;

/// <summary>What the card of a reward shows.</summary>
public static class RewardFace
{
    /// <summary>Of a view in its frame, in reaches of the picture.</summary>
    private const float ViewWidth = 2.2f, ViewEdge = 14;

    /// <summary>With what the player had before: for materials a bar towards the next upgrade, for a thing that he has already its dust.</summary>
    public static PrizeCard.Face Of(GrantedReward reward)
    {
        var prize = PrizeOf(reward.Item);
        if (reward.Instead is { } dust) return new(prize with { About = Localization.Get("lbl_already_yours") }) { Dust = dust.Count };
        return new(prize) { Have = reward.Before, Need = reward.Resource is { } resource ? ProfileManager.GetNextUpgradeCost(resource.Item) : 0 };
    }

    /// <summary>It shines as the rarer of the reward and the thing itself.</summary>
    public static Prize PrizeOf(IRewardItem item)
    {
        var prize = item switch
        {
            ResourceRewardData resource => OfResource(resource),
            CustomizeRewardData thing => OfThing(thing.Data),
            ArrowRewardData arrow => Prize.Arrow((ArrowKind)arrow.Item, RarityOf(arrow.Item)) with { Name = item.TypeText },
            ChestRewardData chest => Prize.Chest(GamePictures.RarityOf(chest.Item), chest.Count) with { Name = item.TypeText },
            GiftRewardData gift => new Prize(GamePictures.RarityOf(gift.Item), GamePictures.OfGift(gift.Item)) { Name = item.TypeText, Amount = gift.Count },
            ArenaRewardData arena => OfView(item, GamePictures.WorldOf($"{arena.Item}").World, GamePictures.ViewOf(arena.Item)),
            MapRewardData map => OfView(item, map.Item.Paper(), ArenaView.TwoPlayers) with { Name = item.TypeText, About = item.RibbonText, Note = DescribeUse(map.Item) },
            _ => throw new ArgumentException($"A {item.RewardKind} has no card.", nameof(item)),
        };
        int rank = Math.Max(prize.Rank, (int)item.Rarity);
        string rarity = $"lbl_{(RarityType)rank}{(item is ArrowRewardData ? "_Arrow" : "")}";
        return prize with { Rank = rank, About = prize.About == "" ? Localization.Get(rarity) : prize.About };
    }

    private static Prize OfResource(ResourceRewardData reward)
    {
        int amount = reward.Count, rarity = Math.Max(0, (int)SettingsProvider.GetResourceSettings().GetResourceRarity(reward.Item));
        var prize = reward.Item switch
        {
            ResourceType.Coins => Prize.Coins(amount),
            ResourceType.Gems => Prize.Gems(amount),
            ResourceType.Dust => Prize.Dust(amount),
            _ when GamePictures.IconOf(reward.Item) is { } icon => new Prize(rarity, (p, at, r) => Icons.Draw(p, icon, at, r * 0.8f)) { Amount = amount },
            _ => Prize.Material(rarity, amount, (p, at, r) => GamePictures.DrawEmblem(p, at, r, reward.Item, Rarity.Worlds[rarity].Tone(0.4f))),
        };
        return prize with { Name = reward.TypeText };
    }

    private static Prize OfThing(CustomizationItemData data) => new(Math.Max(0, (int)data.Rarity), ItemPictures.Find(data.Name) ?? ItemPictures.DrawPhrase)
    {
        Name = data.GetLocalizedName(),
        About = data.GetLocalizedKind(),
    };

    /// <summary>Until its arena opens, only friends meet in a world.</summary>
    private static string DescribeUse(World world)
    {
        int arena = Enumerable.Range(1, GlobalValues.ArenaCount).FirstOrDefault(arena => SettingsProvider.GetArenaRewardSettings(arena).World == world);
        if (arena == 0 || ProfileManager.Profile.OpenedArenas.Contains(arena)) return "";
        return string.Format(Localization.Get("rwrd_newmap_use"), SettingsProvider.GetLevelProgressSettings().FindLevel(LevelProgressRewarType.Arena, $"{arena}"));
    }

    private static Prize OfView(IRewardItem item, PaperWorld world, Action<Paper, SKPath> view) => new(0, (p, at, r) =>
    {
        float scale = ViewWidth * r / ArenaView.Wide;
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.Scale(scale);
        p.Canvas.Translate(-ArenaView.Wide / 2, -ArenaView.High / 2);
        p.Fill(p.World.Tone(0), Box(-ViewEdge, -ViewEdge, ArenaView.Wide + 2 * ViewEdge, ArenaView.High + 2 * ViewEdge, 12 + ViewEdge));
        using (var own = new Paper(p.Canvas, world)) view(own, Box(0, 0, ArenaView.Wide, ArenaView.High, 12));
        p.Canvas.Restore();
    })
    {
        Name = item.RibbonText, About = item.TypeText,
        View = (p, window) =>
        {
            using var own = new Paper(p.Canvas, world);
            ArenaView.Fill(own, window, view);
        },
    };

    /// <summary>Arrows count their rarities from 1.</summary>
    private static int RarityOf(ArrowheadType arrow) => (int)(ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow)?.ArrowRarity ?? QuiverSlotType.Normal) - 1;
}
