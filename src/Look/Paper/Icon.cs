namespace Kelthorn.Look;

/// <summary>Icons drawn by <see cref="Icons"/>. Pictures of objects come first, and flat symbols start at <see cref="Clock"/>.</summary>
public enum Icon
{
    // Objects: folded paper, each in its own colour.
    Heart, Shield, Star, Coin, Gem, Key, Chest, Lock, Dust, Token, Strength, Rating,
    Offer, Royal, Shop, Video, Calendar, Upgrade, Hat, Quiver, Head, Bow, Fist, Flag, Ticket, Present,

    // Symbols: flat, in the colour of the text.
    Clock, Gear, Back, Next, Skip, Again, Swap, Plus, Cross, Check, Info, Play,
    Music, Sound, Globe, Frames, Bell, Device, Online, Target, Magnifier, Basket, Folder, Letter,
}
