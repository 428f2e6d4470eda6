namespace Kelthorn.Customization;

/// <summary>Emoji that players can send during a battle. Saved as numbers, so existing values must never change.</summary>
public enum EmojiType
{
    None = 0,
    EmojiWisplingAngry = 1,
    EmojiWisplingCrying = 2,
    EmojiWisplingDealWithIt = 3,
    EmojiWisplingGiveUp = 4,
    EmojiWisplingHeadshot = 5,
    EmojiWisplingHello = 6,
    EmojiWisplingLaugh = 7,
    EmojiWisplingTongue = 8,
    EmojiCarrotEvilLaugh = 11,
    EmojiCarrotMyRespect = 12,
    EmojiCarrotMyDefeat = 13,
    EmojiCarrotMyFear = 14,
    EmojiCarrotPunch = 15,
    EmojiCarrotShowTongue = 16,
    EmojiCarrotGiveWink = 17,
    EmojiCarrotGiveCrying = 18,
    EmojiDummyTen = 21,
    EmojiDummyHearts = 22,
    EmojiDummyApple = 23,
    EmojiDummyPopcorn = 24,
    EmojiDummyAteBird = 25,
    EmojiDummyElectro = 26,
    EmojiDummyKillBird = 27,
    EmojiDummyDumbbell = 28,
    EmojiDummyJoyMiss = 29,
}
