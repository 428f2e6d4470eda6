namespace Kelthorn.Look;

/// <summary>What a player's panel in the battle says.</summary>
public sealed record Fighter(string Name, int Level, int Health, int MaxHealth, int Shield, int MaxShield, Team Team, Outfit Outfit);
