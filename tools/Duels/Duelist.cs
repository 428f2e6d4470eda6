namespace Kelthorn.Tools.Duels;

/// <summary>One who fights: a bot, or a person whose aim errs by some degrees.</summary>
/// <param name="Bot">Its level; nothing for a person.</param>
/// <param name="Error">Of the person's aim, in degrees: two thirds of all shots err less.</param>
/// <param name="Gear">Level of all he has.</param>
/// <param name="HasSpecialArrows">He has filled his quiver, each time with other kinds.</param>
internal sealed record Duelist(int? Bot, float Error = 0, int Gear = 1, bool HasSpecialArrows = false);
