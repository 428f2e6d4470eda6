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

/// <summary>Creates the contents of reward cards.</summary>
public static class RewardFace
{
    /// <summary>Width of the arena image on a reward card, as a multiple of the radius passed to the card's draw function.</summary>
    private const float ViewWidth = 2.2f;

    /// <summary>Width of the border around an arena image, in the units of <see cref="ArenaView"/>.</summary>
    private const float ViewFrameWidth = 14;

    /// <summary>
    /// Returns the card front for a reward that the player has just received. For upgrade materials, it shows the progress towards the next
    /// upgrade. For an item that the player already owned, it shows the dust received instead.
    /// </summary>
    public static PrizeCard.Face Of(GrantedReward reward)
    {
        var prize = PrizeOf(reward.Item);
        if (reward.DuplicateReward is { } dust)
            return new(prize with { Subtitle = Localization.Get("lbl_already_yours") }) { DustAmount = dust.Count };

        int needed = reward.Resource is { } resource ? ProfileManager.GetNextUpgradeCost(resource.Item) : 0;
        return new(prize) { AmountBefore = reward.AmountBefore, AmountForUpgrade = needed };
    }

    /// <summary>
    /// Returns the picture and texts for a reward card. Their rarity is the one set for this reward or the usual rarity of its contents,
    /// whichever is higher.
    /// </summary>
    public static Prize PrizeOf(IRewardItem item)
    {
        var prize = item switch
        {
            ResourceRewardData resource => PrizeOfResource(resource),
            CustomizeRewardData customization => PrizeOfItem(customization.Data),
            ArrowRewardData arrow => Prize.Arrow((ArrowKind)arrow.Item, RarityOf(arrow.Item)) with { Name = item.TypeText },
            ChestRewardData chest => Prize.Chest(GamePictures.RarityOf(chest.Item), chest.Count) with { Name = item.TypeText },
            GiftRewardData gift => new Prize(GamePictures.RarityOf(gift.Item), GamePictures.GetGiftPicture(gift.Item))
            {
                Name = item.TypeText,
                Amount = gift.Count,
            },
            ArenaRewardData arena => PrizeOfView(item, GamePictures.WorldOf($"{arena.Item}").World, GamePictures.GetArenaView(arena.Item)),
            MapRewardData map => PrizeOfView(item, map.Item.Paper(), ArenaView.TwoPlayers) with
            {
                Name = item.TypeText,
                Subtitle = item.RibbonText,
                Note = DescribeUse(map.Item),
            },
            _ => throw new ArgumentException($"Rewards of kind {item.RewardKind} have no card.", nameof(item)),
        };

        int rank = Math.Max(prize.Rank, (int)item.Rarity);
        string rarity = $"lbl_{(RarityType)rank}{(item is ArrowRewardData ? "_Arrow" : "")}";
        return prize with { Rank = rank, Subtitle = prize.Subtitle == "" ? Localization.Get(rarity) : prize.Subtitle };
    }

    private static Prize PrizeOfResource(ResourceRewardData reward)
    {
        int amount = reward.Count;
        int rarity = Math.Max(0, (int)SettingsProvider.GetResourceSettings().GetResourceRarity(reward.Item));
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

    private static Prize PrizeOfItem(CustomizationItemData data) => new(Math.Max(0, (int)data.Rarity), ItemPictures.Find(data.Name) ?? ItemPictures.DrawPhrase)
    {
        Name = data.GetLocalizedName(),
        Subtitle = data.GetLocalizedKind(),
        Emoji = data is EmojiData ? Items.Emoji.FirstOrDefault(emoji => emoji.Name == data.Name) : null,
    };

    /// <summary>
    /// Returns a note telling the player that a world can only be used in duels against friends until its arena is unlocked. Returns an
    /// empty string if the arena is already unlocked or the world has no arena.
    /// </summary>
    private static string DescribeUse(World world)
    {
        int arena = Enumerable.Range(1, GlobalValues.ArenaCount).FirstOrDefault(arena => SettingsProvider.GetArenaRewardSettings(arena).World == world);
        if (arena == 0 || ProfileManager.Profile.OpenedArenas.Contains(arena)) return "";

        int level = SettingsProvider.GetLevelProgressSettings().FindLevel(LevelProgressRewarType.Arena, $"{arena}");
        return string.Format(Localization.Get("rwrd_newmap_use"), level);
    }

    private static Prize PrizeOfView(IRewardItem item, PaperWorld world, Action<Paper, SKPath> view) => new(0, (p, at, r) =>
    {
        float scale = ViewWidth * r / ArenaView.Width;
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.Scale(scale);
        p.Canvas.Translate(-ArenaView.Width / 2, -ArenaView.Height / 2);
        var frame = Box(
            -ViewFrameWidth, -ViewFrameWidth,
            ArenaView.Width + 2 * ViewFrameWidth, ArenaView.Height + 2 * ViewFrameWidth,
            12 + ViewFrameWidth);
        p.Fill(p.World.Tone(0), frame);
        using (var own = new Paper(p.Canvas, world)) view(own, Box(0, 0, ArenaView.Width, ArenaView.Height, 12));
        p.Canvas.Restore();
    })
    {
        Name = item.RibbonText,
        Subtitle = item.TypeText,
        View = (p, window) =>
        {
            using var own = new Paper(p.Canvas, world);
            ArenaView.DrawToFill(own, window, view);
        },
    };

    /// <summary>Returns an arrow's rarity, starting at 0 for normal. <see cref="QuiverSlotType"/> starts at 1 instead.</summary>
    private static int RarityOf(ArrowheadType arrow)
    {
        var rarity = ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow)?.ArrowRarity ?? QuiverSlotType.Normal;
        return (int)rarity - 1;
    }
}
