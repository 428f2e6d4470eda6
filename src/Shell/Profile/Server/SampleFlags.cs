/*
 * Presents the sample flags as a single page in the type that the server's list request returns,
 * so AllFlagsDataServerDto.GetRandom works on them too.
 */
using Kelthorn.Content;

namespace Kelthorn.Profile;

/// <summary>Converts the game's own sample flags to the format of the flag server.</summary>
public static class SampleFlags
{
    extension(ConfigProvider)
    {
        public static AllFlagsDataServerDto GetSampleFlagData()
        {
            // playerUid keeps its default, an empty string. The stickersData setter passes each
            // layout through FlagPicture.RemoveInvalid.
            FlagData[] flags = [.. ConfigProvider.GetSampleFlags().Select(static flag => new FlagData
            {
                flagUid = flag.Name,
                level = flag.Level,
                moderated = flag.Moderated,
                stickersData = [.. flag.Stickers.Select(static sticker => sticker.PositionData)],
            })];
            return new() { count = flags.Length, flags = [.. flags] };
        }
    }
}
