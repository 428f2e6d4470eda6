namespace Kelthorn.Look;

public sealed record Fighter(string Name, int Level, int Health, int MaxHealth, int Shield, int MaxShield, Team Team, Outfit Outfit);
