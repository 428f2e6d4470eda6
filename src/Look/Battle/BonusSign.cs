namespace Kelthorn.Look;

public enum BonusSign { Strike, Heal, Heart, Level }
