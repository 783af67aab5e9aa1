function OnInit()
	put(self, "cloth", play(self, "Knight_Cloth", "Bip01 Spine1"))
end

-- Only the whole knight, helmet and armour, gets the ring of light.
function OnMatchStart()
	if get(self, "hat") then
		put(self, "ground", play(self, "Knight_Ground"))
	end
end

function OnRelease()
	put(self, "cloth", nil)
	put(self, "ground", nil)
end
