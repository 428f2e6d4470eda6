namespace Kelthorn.Look;

public enum Icon
{
    // things: folded, in a colour of their own
    Heart, Shield, Star, Coin, Gem, Key, Chest, Lock, Dust, Token, Strength, Rating,
    Offer, Royal, Shop, Video, Calendar, Upgrade, Hat, Quiver, Head, Bow, Fist, Flag, Ticket,
    Clock, Gear, Back, Next, Skip, Again, Swap, Plus, Cross, Check, Info, Play,                   // signs: flat, in the colour of the text
    Music, Sound, Globe, Frames, Bell, Device, Online, Target,
}
