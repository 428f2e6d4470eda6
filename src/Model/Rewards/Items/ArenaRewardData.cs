/*
 * Builds an arena reward's icon and texts from the arena's settings; Grant opens that arena.
 */
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Texts;

namespace Kelthorn.Rewards;

public sealed class ArenaRewardData : RewardItemModel<int>
{
    public ArenaRewardData(int arena, RarityType rarity) : base(arena, RewardType.Arena, rarity)
    {
        var settings = SettingsProvider.GetArenaRewardSettings(arena);
        // Replaces the base default of 1, so Count reads 0 unless SetCount is called.
        Count = 0;
        Icon = settings.IconSprite;
        TypeText = Localization.Get("rwrd_newarena");
        RibbonText = Localization.Get(settings.ArenaName);
        RewardId = $"arena_{arena}";
    }

    public override void Grant() => ProfileManager.OpenArena(Item);
}
