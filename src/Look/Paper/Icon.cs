namespace Kelthorn.Look;

/// <summary>
/// Icons that <see cref="Icons"/> can draw. Coloured objects come first, followed by flat symbols from <see cref="Clock"/> on.
/// </summary>
public enum Icon
{
    // Objects: folded paper, each in its own colour.
    Heart, Shield, Star, Coin, Gem, Key, Chest, Lock, Dust, Token, Strength, Rating,
    Offer, Royal, Shop, Video, Calendar, Upgrade, Hat, Quiver, Head, Bow, Fist, Flag, Ticket, Present,

    // Symbols: flat, in the colour of the text.
    Clock, Gear, Back, Next, Skip, Again, Swap, Plus, Cross, Infinity, Check, Info, Play,
    Music, Sound, Globe, Frames, Bell, Device, Online, Target, Magnifier, Basket, Folder, Letter,
}
