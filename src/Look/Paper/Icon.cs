namespace Kelthorn.Look;

/// <summary>Things come first, signs from <see cref="Clock"/> on.</summary>
public enum Icon
{
    // things: folded, in a colour of their own
    Heart, Shield, Star, Coin, Gem, Key, Chest, Lock, Dust, Token, Strength, Rating,
    Offer, Royal, Shop, Video, Calendar, Upgrade, Hat, Quiver, Head, Bow, Fist, Flag, Ticket, Present,

    // signs: flat, in the colour of the text
    Clock, Gear, Back, Next, Skip, Again, Swap, Plus, Cross, Check, Info, Play,
    Music, Sound, Globe, Frames, Bell, Device, Online, Target, Magnifier, Basket, Folder, Letter,
}
