using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Profile;

public static partial class ProfileManager
{
    /// <summary>Name of the gift that players win during the tutorial.</summary>
    public const string TutorGift = nameof(GiftType.Gift_tutor);

    public static GiftParams GetGiftParams(int slot) => Profile.GiftParams[slot];

    public static void SetGiftParams(int slot, GiftParams gift)
    {
        Profile.GiftParams[slot] = gift;
        ChestsAndGiftsChanged.Raise();
    }

    /// <summary>Returns the time until a gift can be opened, or the full waiting time if the player hasn't started its timer yet.</summary>
    public static TimeSpan GetTimeLeft(GiftParams gift)
    {
        var whole = TimeSpan.FromMinutes(SettingsProvider.GetGiftSettings(gift.Name!)?.Timer ?? 0);
        if (!gift.IsStarted) return whole;
        var left = whole - (TimeManager.UtcNow - gift.StartDate);
        return left < TimeSpan.Zero ? TimeSpan.Zero : left;
    }

    public static void ClearGiftSlot(int slot) => SetGiftParams(slot, default);

    /// <summary>Moves newly won gifts into the free gift slots. Gifts that don't fit are lost.</summary>
    /// <returns>Indices of the slots that were filled.</returns>
    public static IReadOnlyList<int> PlaceNewGifts()
    {
        if (Profile.NewGifts.Count == 0) return [];
        var filled = Enumerable.Range(0, Profile.GiftParams.Length)
            .Where(static slot => Profile.GiftParams[slot].IsEmpty)
            .Take(Profile.NewGifts.Count)
            .ToArray();
        for (int i = 0; i < filled.Length; i++)
        {
            var gift = Profile.NewGifts[i];
            Profile.GiftParams[filled[i]] = new(gift.Name, gift.Level, IsStarted: false, DateTime.MinValue);
        }

        Profile.NewGifts.Clear();
        ChestsAndGiftsChanged.Raise();
        return filled;
    }

    /// <summary>
    /// Gives the player the next gift in their gift sequence. It stays in <see cref="ProfileData.NewGifts"/> until
    /// <see cref="PlaceNewGifts"/> is called.
    /// </summary>
    /// <param name="level">Arena in which the gift was won, numbered from 1.</param>
    public static void AddNewGift(int level)
    {
        LogGiftPosition();
        bool isTutor = Profile is { IsTutorCompleted: false, NumOfWonBattle: <= 1 };
        Profile.NewGifts.Add(new(isTutor ? TutorGift : TakeNextGiftSettings().Name, level));
    }

    /// <summary>
    /// Returns the next gift in the player's gift sequence, and advances the sequence. The first gift stack (group of gifts) is used only
    /// once, in a fixed order. After that, the other stacks repeat in random order, with their gifts shuffled.
    /// </summary>
    public static GiftSettings TakeNextGiftSettings()
    {
        var stacks = SettingsProvider.GetGiftMainSettings().GiftStacks;
        var stack = stacks[Profile.GiftStackOrder[Profile.GiftStackNum]].Gifts;
        var gift = stack[Profile.GiftOrder[Profile.NextGiftNum]];
        if (++Profile.NextGiftNum < stack.Count) return gift;

        if (++Profile.GiftStackNum == Profile.GiftStackOrder.Length) ReshuffleGiftStacks();
        Profile.NextGiftNum = 0;
        Profile.GiftOrder = MathUtils.GetShuffledRange(stacks[Profile.GiftStackOrder[Profile.GiftStackNum]].Gifts.Count, 0);
        return gift;
    }

    /// <summary>Restarts the gift sequence from the beginning, as for a new player.</summary>
    /// <param name="p">The profile to change, or null for the current one.</param>
    public static void ResetGiftOrder(ProfileData? p = null)
    {
        p ??= Profile;
        var stacks = SettingsProvider.GetGiftMainSettings().GiftStacks;
        p.NextGiftNum = p.GiftStackNum = 0;
        p.GiftStackOrder = [0, .. MathUtils.GetShuffledRange(stacks.Count, 1)];
        p.GiftOrder = [.. Enumerable.Range(0, stacks[0].Gifts.Count)];
    }

    /// <summary>Starts a new round of all gift stacks (groups of gifts) except the first, in random order.</summary>
    public static void ReshuffleGiftStacks()
    {
        Profile.GiftStackNum = 0;
        Profile.GiftStackOrder = [.. MathUtils.GetShuffledRange(SettingsProvider.GetGiftMainSettings().GiftStacks.Count, 1)];
    }

    /// <summary>
    /// Draws the rarity of the next bonus card, which the player gets for watching an advert. The rarities come from a shuffled deck, which
    /// is refilled when it is empty.
    /// </summary>
    /// <param name="counts">Number of cards of each rarity in a full deck.</param>
    public static RarityType TakeAdCardRarity(IReadOnlyDictionary<RarityType, int> counts)
    {
        if (Profile.OrderCardADSinGift.Count == 0)
        {
            Profile.OrderCardADSinGift = [.. counts.SelectMany(rarity => Enumerable.Repeat(rarity.Key, Math.Max(0, rarity.Value)))];
            Profile.OrderCardADSinGift.Shuffle();
        }
        return Profile.OrderCardADSinGift.PullOut(0);
    }

    public static void ConsumeRoyalGift()
    {
        Profile.CurRoyalGiftAmount--;
        Profile.CurRoyalGiftProgress = 0;
        ChestsAndGiftsChanged.Raise();
    }

    public static void LogGiftPosition() => GameLogger.Log(
        $"Gift block index: {Profile.GiftStackOrder[Profile.GiftStackNum]} Gift index: {Profile.GiftOrder[Profile.NextGiftNum]}", LogChannel.Debug);
}
