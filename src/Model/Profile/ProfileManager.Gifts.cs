using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// Which gift comes next: the first stack once and in its order, then all others in any order, each with its gifts in any order, and so on. Places count
/// from 0.
/// </summary>
public static partial class ProfileManager
{
    public const string TutorGift = nameof(GiftType.Gift_tutor);

    public static GiftParams GetGiftParams(int slot) => Profile.GiftParams[slot];

    public static void SetGiftParams(int slot, GiftParams gift)
    {
        Profile.GiftParams[slot] = gift;
        ChestsAndGiftsChanged.Raise();
    }

    /// <summary>Until the gift can be opened: the whole time if it wasn't started.</summary>
    public static TimeSpan GetTimeLeft(GiftParams gift)
    {
        var whole = TimeSpan.FromMinutes(SettingsProvider.GetGiftSettings(gift.Name!)?.Timer ?? 0);
        if (!gift.IsStarted) return whole;
        var left = whole - (TimeManager.UtcNow - gift.StartDate);
        return left < TimeSpan.Zero ? TimeSpan.Zero : left;
    }

    public static void ClearGiftSlot(int slot) => SetGiftParams(slot, default);

    /// <summary>Gifts that were won take the free places, the first one first. For those that find none it is too late.</summary>
    /// <returns>The places that were filled.</returns>
    public static IReadOnlyList<int> PlaceNewGifts()
    {
        if (Profile.NewGifts.Count == 0) return [];
        var filled = Enumerable.Range(0, Profile.GiftParams.Length).Where(static slot => Profile.GiftParams[slot].IsEmpty).Take(Profile.NewGifts.Count).ToArray();
        for (int i = 0; i < filled.Length; i++) Profile.GiftParams[filled[i]] = new(Profile.NewGifts[i].Name, Profile.NewGifts[i].Level, IsStarted: false, DateTime.MinValue);
        Profile.NewGifts.Clear();
        ChestsAndGiftsChanged.Raise();
        return filled;
    }

    /// <summary>A gift that waits for a place.</summary>
    /// <param name="level">The arena in which it was won.</param>
    public static void AddNewGift(int level)
    {
        LogGiftPosition();
        bool isTutor = Profile is { IsTutorCompleted: false, NumOfWonBattle: <= 1 };
        Profile.NewGifts.Add(new(isTutor ? TutorGift : TakeNextGiftSettings().Name, level));
    }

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

    /// <summary>As for a new player.</summary>
    public static void ResetGiftOrder(ProfileData? p = null)
    {
        p ??= Profile;
        var stacks = SettingsProvider.GetGiftMainSettings().GiftStacks;
        p.NextGiftNum = p.GiftStackNum = 0;
        p.GiftStackOrder = [0, .. MathUtils.GetShuffledRange(stacks.Count, 1)];
        p.GiftOrder = [.. Enumerable.Range(0, stacks[0].Gifts.Count)];
    }

    /// <summary>Another round without the first stack.</summary>
    public static void ReshuffleGiftStacks()
    {
        Profile.GiftStackNum = 0;
        Profile.GiftStackOrder = [.. MathUtils.GetShuffledRange(SettingsProvider.GetGiftMainSettings().GiftStacks.Count, 1)];
    }

    /// <summary>Of the card that an advert adds. So many cards together have exactly these rarities.</summary>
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
