// Setting the id, even to 0, makes it a part of the written row: other readers reject rows without an id.

namespace Client.Data.Tables.battle_coin
{
    public partial class battle_coin_item
    {
        /// <summary>
        /// A partial method without a body is dropped together with its calls, so without this line
        /// the code would still compile but no longer assign the id. The body serves this one class
        /// only, so each row class needs its own. Its namespace and class name must match the part
        /// that declares the method, or the compiler rejects the body.
        /// </summary>
        partial void OnConstruction() => Id = 0;
    }
}

namespace Client.Data.Tables.battle_exp
{
    public partial class battle_exp_item
    {
        partial void OnConstruction() => Id = 0;
    }
}

namespace Client.Data.Tables.battle_parkour_coin
{
    public partial class battle_parkour_coin_item
    {
        partial void OnConstruction() => Id = 0;
    }
}

namespace Client.Data.Tables.battle_parkour_exp
{
    public partial class battle_parkour_exp_item
    {
        partial void OnConstruction() => Id = 0;
    }
}

namespace Client.Data.Tables.coin
{
    public partial class coin_item
    {
        partial void OnConstruction() => Id = 0;
    }
}

namespace Client.Data.Tables.exp
{
    public partial class exp_item
    {
        partial void OnConstruction() => Id = 0;
    }
}

namespace Client.Data.Tables.face
{
    public partial class face_item
    {
        /// <summary>
        /// Here face_item is a row class in the namespace face. The namespace face_item further
        /// down belongs to another table, whose row class is face_item_item, so the two bodies
        /// don't stand in for each other.
        /// </summary>
        partial void OnConstruction() => Id = 0;
    }
}

namespace Client.Data.Tables.face_item
{
    public partial class face_item_item
    {
        partial void OnConstruction() => Id = 0;
    }
}

namespace Client.Data.Tables.level_reward
{
    public partial class level_reward_item
    {
        partial void OnConstruction() => Id = 0;
    }
}

namespace Client.Data.Tables.loginsign
{
    public partial class loginsign_item
    {
        partial void OnConstruction() => Id = 0;
    }
}

namespace Client.Data.Tables.map_bag_num
{
    public partial class map_bag_num_item
    {
        partial void OnConstruction() => Id = 0;
    }
}

namespace Client.Data.Tables.rank
{
    public partial class rank_item
    {
        partial void OnConstruction() => Id = 0;
    }
}

namespace Client.Data.Tables.skins
{
    public partial class skins_item
    {
        partial void OnConstruction() => Id = 0;
    }
}

namespace Client.Data.Tables.skinshop
{
    public partial class skinshop_item
    {
        partial void OnConstruction() => Id = 0;
    }
}

namespace Client.Data.Tables.store
{
    public partial class store_item
    {
        /// <summary>
        /// A new table needs a block like this one, with the table's name as the last part of the
        /// namespace and the same name plus _item as the class.
        /// </summary>
        partial void OnConstruction() => Id = 0;
    }
}
